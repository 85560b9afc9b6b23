using System.IO.Compression;

// Unpacking of archives that came with definitions.
public partial class CoreChartDataManager
{
    public bool ExtractTarFile(string inPath, string inOutPath)
    {
        if (TarArchive.ExtractTarFile(inPath, inOutPath))
            return true;
        LogError($"Extract tar file failed for path: {inPath}");
        return false;
    }

    /// <param name="inPassword">Archives with one are refused: they can't be read.</param>
    public bool ExtractZipFile(string inPath, string? inPassword, string inOutPath)
    {
        try
        {
            if (!string.IsNullOrEmpty(inPassword))
                throw new InvalidDataException("archives with a password are not supported");
            using var archive = ZipFile.OpenRead(inPath);
            if (archive.Entries.Count == 0)
                throw new InvalidDataException("it is empty");
            foreach (var entry in archive.Entries)
            {
                // A folder has no name of its own.
                if (entry.Name.Length == 0)
                    continue;
                string target = TarArchive.Inside(inOutPath, entry.FullName);
                Directory.CreateDirectory(System.IO.Path.GetDirectoryName(target)!);
                entry.ExtractToFile(target, overwrite: true);
            }
            return true;
        }
        catch (Exception problem) when (problem is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            LogError($"Extract zip file failed for path: {inPath}: {problem.Message}");
            return false;
        }
    }
}
