#include "tests/broken/ads/Samples.h"

#include "tests/support/AdInstall.h"
#include "tests/support/PriceModel.h"

using engine::Bytes;
using engine::Json;

namespace {

// Without the blanks, on which damage would be wasted.
Bytes sample(const std::string& text) {
    const Json json = AdInstall::json(text);
    if (json.isNull()) std::abort();
    const std::string packed = json.write();
    return {packed.begin(), packed.end()};
}

constexpr char kBanners[] = R"({'pools':{'admob':{'bn1':2,'bn2':1},'smaato':{'s1':1}},'bidders':{'facebook':{'bnB':1}},
    'pools_load_strategy':{'admob':{'root':'bn1','strategy':{'bn1':{'fail':1,'fail_next':'bn2'},'bn2':{}}}},
    'pages':{'banner':{'ctrl':{'level':1},'pools':['admob','smaato','facebook']}}})";
constexpr char kInterstitials[] = R"({'pools':{'admob':{'in1':2,'in2':1},'unity':{'un1':1},'corvane':{'7':1}},
    'bidders':{'admob':{'inA':1},'facebook':{'inB':1}},
    'pools_load_strategy':{
        'admob':{'root':'in2','strategy':{'in1':{'fail':2,'fail_next':'in2'},'in2':{'suc':1,'suc_next':'in1'}}},
        'unity':{'root':'un1','strategy':{'un1':{}}},'corvane':{'root':'7','strategy':{'7':{}}}},
    'pages':{'Before':{'ctrl':{'level':1,'d':1,'msg':3},'pools':['admob','unity','facebook','corvane']}}})";
constexpr char kVideos[] = R"({'pools':{'admob':{'rv1':1}},'bidders':{'facebook':{'rvB':1}},
    'pools_load_strategy':{'admob':{'root':'rv1','strategy':{'rv1':{}}}},
    'pages':{'Gift':{'ctrl':{},'pools':['admob','facebook']}}})";

constexpr const char* kConditions[] = {
    "'showInterstitialAd':{'value':1,'relp':'GE'},'showAdInMins':{'value':20,'relp':'LE'},'userGroup':{'value':11}",
    "'worthInterval':{'key':1,'value':0.001,'relp':'GE'},'timeInterval':{'key':1,'value':0,'relp':'GE'}",
    "'weightWorth':{'key':1,'value':0,'relp':'GE','type':{'w':'loginDay'}},'playTimeMins':{'value':0,'coef':1.5}",
    "'or':{'loginInRange':{'start':0,'end':7,'count':2},'anyDayPlayTime':{'start':0,'end':2,'value':5,'count':2}}",
    "'or':{'timeLimit':{'value':49,'unit':'hour'},'todayInRange':{'start':2,'end':2},'otherEvent':{'value':[1,2]}}",
    "'worthLevel':{'key':1,'base':{'US':1}},'and':{'onlyOnceADay':{},'hasBeenSent':{'idx':2,'value':false}}",
    "'special0':{'key':1,'value':0,'relp':'GE','c1':{'s':0,'e':0,'v':1},'c2':{'s':0,'e':1,'v':0.5}}",
    "'replenishWorth':{'key':1,'condition':{},'active':{'loginAndPlayOnce':{'start':0,'end':2}}}",
};
constexpr char kRestOfAnEvent[] = R"('eventName':'e','sendingTime':['adShow','update','gameStart'],
    'minContinuousSendingInterval':2,'init':{'countrys':{'include':['US']}},
    'trigger':{'hasBeenSent':{'value':true}},'changed':{'sendPlatform':{'facebook':{'idx':2,'send':'x100'}}},
    'sendPlatform':{'facebookCustom':{'name':'${LvAvgEcpm}_${day2WorthLevel}','send':'multiple','value':2},
                    'firebase':{'name':'f','send':'interval'},'googles2s':{'idx':1},
                    'timeUpdate':{'key':1,'update':'addInterval','value':5},
                    'worthUpdate':{'key':1,'update':'minusInterval','value':0.5}})";

}   // namespace

std::vector<Bytes> mediationSamples() {
    std::vector<Bytes> samples;
    for (const char* order : {"serial", "parallel", "parallel_and_auction_by_admob"}) {
        const std::string config = AdInstall::config(kBanners, kInterstitials, kVideos, order);
        samples.push_back(sample(engine::replaceAll(config, "\"bci\"", "'request_time_out':4,'bci'")));
    }
    return samples;
}

std::vector<Bytes> priceSamples() {
    return {sample("{'countries':{'US':{'bn1':0.5,'in1':6,'rv1':12}},'bidder_default':{'US':{'inB':0.5}},'key':2.5}")};
}

std::vector<Bytes> priceReplySamples() {
    return {sample("{'a':{'rv1':1,'in1':2.5},'b':{'rv1':20}}"),
            sample("{'banner':1.5,'inter':-1,'floor_prices':{'inters':{'in1':2},'videos':{'rv1':3}}}")};
}

std::vector<Bytes> conversionSamples() {
    const std::string extras = "{'condition_config':{'worthLevels':[1,200],'weightWorth':{'w':{'0':2,'3':5}}}}";
    std::vector<Bytes> samples;
    for (const std::string conditions : kConditions) {
        samples.push_back(sample("{'extras':" + extras + ",'events':{'1':{'conditions':{" + conditions + "}," +
                                 kRestOfAnEvent + "}}}"));
    }
    return samples;
}

std::vector<Bytes> floorSamples() {
    std::string members = "'ad_worth.json':{'prices':{'f3':4,'f5':6}}";
    for (const auto& [name, text] : pricemodel::files("model")) {
        if (name.ends_with(".json")) members += ",'" + name + "':" + text;
    }
    return {sample('{' + members + '}')};
}

std::vector<Bytes> modelSamples() {
    std::vector<Bytes> samples;
    for (const char* format : {"json", "ubj", "deprecated"}) {
        const std::string model = pricemodel::trained(15, 1, format);
        samples.emplace_back(model.begin(), model.end());
    }
    return samples;
}

std::vector<Bytes> houseAdSamples() {
    return {sample("[{'packname':'com.one','name':'星 Garden, the game with the very long name'},{'name':'Two'},"
                   "{'packname':'com.three'}]")};
}
