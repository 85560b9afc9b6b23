/// <summary>Who is logged in without asking when the game begins inside a level. Only the person who runs the program can read it.</summary>
public static class DeveloperLogin
{
    private const string EmailKey = "_DEBUG.email", PasswordFile = "_DEBUG.pass";

    /// <summary>Several copies of the game on one machine keep their own.</summary>
    private static string Prefix => BitConverter.ToUInt32(System.Security.Cryptography.SHA256.HashData(System.Text.Encoding.UTF8.GetBytes(Folders.Data))).ToString(System.Globalization.CultureInfo.InvariantCulture);

    private static string PasswordPath => Path.Combine(Folders.Data, Prefix + PasswordFile);

    public static string Email => CoreLocalSaveManager.instance.GetString(Prefix + EmailKey);

    public static string Password => File.Exists(PasswordPath) ? File.ReadAllText(PasswordPath) : "";

    public static void Save(string email, string password)
    {
        CoreLocalSaveManager.instance.SetString(Prefix + EmailKey, email);
        File.Delete(PasswordPath);
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using var file = new StreamWriter(PasswordPath, options);
        file.Write(password);
    }
}
