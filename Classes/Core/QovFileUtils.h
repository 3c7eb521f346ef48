#pragma once

#include <string>

// Whole files by full path, for saves and databases. Works on any thread.
class QovFileUtils {
public:
    // The package's file of that name, "" when there is none.
    static std::string getFullPathWithFileName(const std::string& name);
    static std::string getWritablePathWithFileName(const std::string& name);

    // An empty file exists, too.
    static bool isFileExistAndNotEmpty_WithFullPath(const std::string& path);
    // The destination is replaced whole, or keeps what it had. An empty source is not copied.
    // Without `replace` an existing destination is overwritten all the same.
    static bool copyFile_WithFullPath(const std::string& source, const std::string& destination,
                                      bool replace);
    // True when there was a file, and it is gone.
    static bool deleteFile_WithFullPath(const std::string& path);
    // A database with its journals, which would otherwise be taken for the next file's.
    static void deleteDataBase(const std::string& path);

    // Gives the file another name, "x.kept", so that its own is free. A database's journals go
    // along.
    static bool putAside(const std::string& path);
    // A copy that stays: a different file of that name is put aside, never overwritten.
    static bool backUp(const std::string& source, const std::string& destination);
};
