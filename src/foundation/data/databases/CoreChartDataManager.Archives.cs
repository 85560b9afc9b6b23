using System.IO.Compression;

// Unpacks archives that come with definitions.
public partial class CoreChartDataManager
{
    [NotYetUsed("For databases that come as archives.")]
    public bool ExtractTarFile(string inPath, string inOutPath)
    {
        if (TarArchive.ExtractTarFile(inPath, inOutPath))
            return true;
        LogError($"Extract tar file failed for path: {inPath}");
        return false;
    }

    /// <summary>Unpacks a zip file into a folder. Existing files are replaced.</summary>
    /// <param name="inPath">The zip file.</param>
    /// <param name="inPassword">Must be empty: archives with a password are not supported.</param>
    /// <param name="inOutPath">The folder to unpack into.</param>
    [NotYetUsed("For databases that come as archives.")]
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
                // Entries without a file name are folders.
                if (entry.Name.Length == 0)
                    continue;
                string target = TarArchive.Inside(inOutPath, entry.FullName);
                Directory.CreateDirectory(System.IO.Path.GetDirectoryName(target)!);
                entry.ExtractToFile(target, overwrite: true);
            }
            return true;
        }
        catch (Exception exception) when (exception is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            LogError($"Extract zip file failed for path: {inPath}: {exception.Message}");
            return false;
        }
    }
}
