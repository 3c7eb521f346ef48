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
};
