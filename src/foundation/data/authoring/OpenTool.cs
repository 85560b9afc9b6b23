/// <summary>
/// Several games on one machine can share their data folder, and each has an authoring tool. Each gets a file of its own, which stays open
/// until the program ends. It holds the login, so that the tools never write over each other's definitions unseen.
/// </summary>
internal static class OpenTool
{
    internal const int MostTools = 100;

    private static FileStream? _file;
    private static int _number;

    private static string Folder => Path.GetFullPath(PropertyEditor.PropertyChartCacheFolderPath);

    /// <summary>The number of this game's tool. No other one has it at the moment.</summary>
    internal static int Number
    {
        get
        {
            _ = Own;
            return _number;
        }
    }

    /// <summary>What is kept for the next start. Only the user who runs the program can read it.</summary>
    internal static string Login
    {
        get
        {
            byte[] text = new byte[Own.Length];
            Own.Position = 0;
            Own.ReadExactly(text);
            return Encoding.UTF8.GetString(text);
        }
        set
        {
            Own.SetLength(0);
            Own.Write(Encoding.UTF8.GetBytes(value));
            Own.Flush();
        }
    }

    private static FileStream Own
    {
        get
        {
            if (_file is not null && Path.GetDirectoryName(_file.Name) == Folder)
                return _file;
            _file?.Dispose();
            for (_number = 0; _number < MostTools; _number++)
            {
                if (Open(_number) is { } free)
                    return _file = free;
            }
            throw new IOException($"The authoring tool can't write into \"{Folder}\".");
        }
    }

    /// <summary>Whether the tool with this number has ended.</summary>
    internal static bool HasEnded(int number)
    {
        using var file = Open(number);
        return file is not null;
    }

    private static FileStream? Open(int number)
    {
        var options = new FileStreamOptions { Mode = FileMode.OpenOrCreate, Access = FileAccess.ReadWrite, Share = FileShare.None };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        try
        {
            return new FileStream(Path.Combine(Folder, $"tool-{number}"), options);
        }
        catch (IOException)
        {
            // Another game has it.
            return null;
        }
    }
}
