#include "game/corvane_sdk/CorVaneClass/Privacy/CorvaneLanguage.h"

#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

namespace {

struct Prompt {
    const char* language;
    const char* texts[4];   // in the order of CorvaneLanguage::Text
};

constexpr Prompt kPrompts[] = {
    {"en", {"Privacy", "Please read our privacy policy. By playing on you agree to it.", "Agree", "Read"}},
    {"zh", {"隐私政策", "请阅读我们的隐私政策。继续游戏即表示您同意。", "同意", "阅读"}},
    {"fr",
     {"Confidentialité", "Merci de lire notre politique de confidentialité. En continuant, vous l'acceptez.",
      "Accepter", "Lire"}},
    {"de",
     {"Datenschutz", "Bitte lies unsere Datenschutzerklärung. Wenn du weiterspielst, stimmst du ihr zu.", "Zustimmen",
      "Lesen"}},
    {"es", {"Privacidad", "Lee nuestra política de privacidad. Si sigues jugando, la aceptas.", "Aceptar", "Leer"}},
    {"it",
     {"Privacy", "Leggi la nostra informativa sulla privacy. Continuando a giocare la accetti.", "Accetta", "Leggi"}},
    {"pt",
     {"Privacidade", "Leia a nossa política de privacidade. Ao continuar a jogar, você concorda com ela.", "Aceitar",
      "Ler"}},
};

}   // namespace

std::string CorvaneLanguage::get(Text text) const {
    const std::string language = CorvaneTool::getInstance()->getCurrentLanguageCode();
    const Prompt* found = &kPrompts[0];
    for (const Prompt& prompt : kPrompts) {
        if (language == prompt.language) found = &prompt;
    }
    return found->texts[size_t(text)];
}
