#pragma once

#include "engine/base/Single.h"

#include <string>

struct sqlite3;

// The SDK's small database, "database.db" in the writable folder; without one it lasts as long as the process.
//
// Callers write their own statements, with values that went through `quoted`. Names that are passed beside a statement
// are quoted here.
class SQLiteManager : public engine::Singleton<SQLiteManager> {
public:
    using RowCallback = int (*)(void* context, int count, char** texts, char** names);   // 0 goes on

    SQLiteManager();
    ~SQLiteManager();

    int _initDefaultDB();
    void _closeDB();

    bool tableIsExist(const std::string& name);
    bool tableColumnIsExist(const std::string& table, const std::string& column);

    // All answer SQLite's result code, 0 when it went well.
    int createTable(const std::string& sql, const std::string& tableName);
    int deleteTable(const std::string& sql, const std::string& tableName);
    int insertData(const std::string& sql);
    int updateData(const std::string& sql);
    int deleteData(const std::string& sql);
    int getDataInfo(const std::string& sql, RowCallback callback, void* context);
    int alterTableName(const std::string& oldName, const std::string& newName);

    int getDataCount(const std::string& sql);   // of result rows; -1 on an error

    int getErrorCode() const { return _errorCode; }         // of the last operation
    std::string getErrorMsg() const { return _errorMsg; }   // of the last one that failed

    static std::string quoted(const std::string& text);       // as a value: 'it''s'
    static std::string quotedName(const std::string& name);   // as a table or column: "name"

private:
    int run(const std::string& sql, RowCallback callback = nullptr, void* context = nullptr);

    sqlite3* _db = nullptr;
    std::string _errorMsg;
    int _errorCode = 0;
};
