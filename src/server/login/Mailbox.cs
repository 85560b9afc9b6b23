using System.Security.Cryptography;
using Microsoft.Extensions.Logging;

namespace Tamsel.Server;

/// <summary>E-mails go no further than this machine: each becomes a file in the private folder "mail" beside the server's data.</summary>
[ServerPart]
internal sealed class Mailbox(ServerOptions options, TimeProvider time, ILogger<Mailbox> log)
{
    public void Send(string to, string subject, string text)
    {
        var now = time.GetUtcNow();
        // What a stranger types into a form decides nothing about the file's name.
        string name = $"{now:yyyy-MM-dd HH.mm.ss.fff} {RandomNumberGenerator.GetHexString(4, lowercase: true)}.txt";
        string file = Path.Combine(options.DataFolder, "mail", name);
        PrivateFiles.Write(file, $"To: {to}\nSubject: {subject}\nDate: {now:R}\n\n{text}\n");
        log.LogInformation("A letter has come: \"{File}\"", file);
    }
}
