#include "game/corvane_sdk/CorVaneClass/Tool/SQLiteManager.h"

#include "engine/files/Files.h"

#include <sqlite3.h>

#include <utility>

namespace {

// Between its marks a mark stands twice. A zero byte would end the statement there.
std::string enclosed(const std::string& text, char mark) {
    std::string out(1, mark);
    for (const char letter : text.substr(0, text.find('\0'))) {
        if (letter == mark) out += mark;
        out += letter;
    }
    return out + mark;
}

int countRow(void* count, int, char**, char**) {
    ++*static_cast<int*>(count);
    return 0;
}

}   // namespace

SQLiteManager::SQLiteManager() {
    _initDefaultDB();
}

SQLiteManager::~SQLiteManager() {
    _closeDB();
}

int SQLiteManager::_initDefaultDB() {
    _closeDB();
    const std::string folder = engine::files().getWritablePath();
    _errorCode = sqlite3_open(folder.empty() ? ":memory:" : (folder + "database.db").c_str(), &_db);
    if (_errorCode != SQLITE_OK) _closeDB();   // a handle comes also on failure
    // A row is safe from a killed game at once, and no frame waits for the disk.
    if (_db) sqlite3_exec(_db, "pragma journal_mode=wal; pragma synchronous=normal", nullptr, nullptr, nullptr);
    return _errorCode;
}

void SQLiteManager::_closeDB() {
    sqlite3_close(std::exchange(_db, nullptr));
}

int SQLiteManager::run(const std::string& sql, RowCallback callback, void* context) {
    if (!_db) {
        _errorMsg = "the database isn't open";
        return _errorCode = SQLITE_CANTOPEN;
    }
    char* message = nullptr;
    _errorCode = sqlite3_exec(_db, sql.c_str(), callback, context, &message);
    if (_errorCode != SQLITE_OK) _errorMsg = message ? message : "";
    sqlite3_free(message);
    return _errorCode;
}

bool SQLiteManager::tableIsExist(const std::string& name) {
    return getDataCount("select name from sqlite_master where type='table' and name =" + quoted(name)) > 0;
}

bool SQLiteManager::tableColumnIsExist(const std::string& table, const std::string& column) {
    if (!tableIsExist(table)) return false;
    std::pair<const std::string&, bool> search(column, false);
    const RowCallback compare = [](void* context, int count, char** texts, char**) {
        auto& [wanted, isFound] = *static_cast<decltype(search)*>(context);
        if (count > 1 && texts[1] && wanted == texts[1]) isFound = true;
        return 0;
    };
    return run("PRAGMA table_info(" + quotedName(table) + ")", compare, &search) == SQLITE_OK && search.second;
}

int SQLiteManager::createTable(const std::string& sql, const std::string&) {
    return run(sql);
}
int SQLiteManager::deleteTable(const std::string& sql, const std::string&) {
    return run(sql);
}
int SQLiteManager::insertData(const std::string& sql) {
    return run(sql);
}
int SQLiteManager::updateData(const std::string& sql) {
    return run(sql);
}
int SQLiteManager::deleteData(const std::string& sql) {
    return run(sql);
}
int SQLiteManager::getDataInfo(const std::string& sql, RowCallback callback, void* context) {
    return run(sql, callback, context);
}
int SQLiteManager::alterTableName(const std::string& oldName, const std::string& newName) {
    return run("ALTER TABLE " + quotedName(oldName) + " RENAME TO " + quotedName(newName));
}

int SQLiteManager::getDataCount(const std::string& sql) {
    int count = 0;
    return run(sql, countRow, &count) == SQLITE_OK ? count : -1;
}

std::string SQLiteManager::quoted(const std::string& text) {
    return enclosed(text, '\'');
}
std::string SQLiteManager::quotedName(const std::string& name) {
    return enclosed(name, '"');
}
