using System.Security.Cryptography;
using Microsoft.Extensions.Logging;

namespace Tamsel.Server;

/// <summary>
/// Takes the server's e-mails. They never leave this machine: each becomes a file in the private folder "mail" beside the server's data.
/// </summary>
[ServerPart]
internal sealed class Emails(ServerOptions options, TimeProvider time, ILogger<Emails> log)
{
    private const int LettersPerHour = 5, MaxLetters = 1000;

    private readonly HourlyLimit _limit = new(time, LettersPerHour);

    internal string Folder { get; } = Path.GetFullPath(Path.Combine(options.DataFolder, "mail"));

    /// <returns>False if the address has had too many such letters within the hour.</returns>
    public bool Send(string to, string subject, string text)
    {
        if (!MaySend(to, subject))
            return false;
        Write(to, subject, text);
        return true;
    }

    /// <summary>Counts a letter that is about to be written. Each kind has a limit of its own: strangers can ask for some kinds.</summary>
    /// <returns>False if the address has had too many such letters within the hour.</returns>
    public bool MaySend(string to, string subject) => _limit.TryTake($"{Accounts.EmailKey(to)} {subject}");

    /// <summary>Writes a letter for which <see cref="MaySend"/> was asked.</summary>
    public void Write(string to, string subject, string text)
    {
        var now = time.GetUtcNow();
        // The file's name must not contain the address: strangers choose it.
        string file = Path.Combine(Folder, $"{now:yyyy-MM-dd HH.mm.ss.fff} {RandomNumberGenerator.GetHexString(4, lowercase: true)}.txt");
        PrivateFiles.Write(file, $"To: {to}\nSubject: {subject}\nDate: {now:R}\n\n{text}\n");
        log.LogInformation("A letter has arrived: \"{File}\"", file);
        // The new one stays, also if the machine's date is wrong and it seems to be the oldest.
        foreach (string old in Directory.GetFiles(Folder).Where(letter => letter != file).Order(StringComparer.Ordinal).SkipLast(MaxLetters - 1))
            File.Delete(old);
    }
}
