/*
 * Checks how logged exceptions become crash reports, first through the running game into the
 * server's store, then through clients that keep files in Folder. Failure really throws its
 * exception, so it has a stack trace, and its message is Secret. Reports asks the server until at
 * least one report is there.
 */
using System.Text.Json.Nodes;
using Tamsel.Server;

namespace Tamsel.Platform.Tests;

public class CrashReportTests : GameTest
{
    /// <summary>
    /// The test looks for each word of this by itself, so a new word here is checked as well.
    /// </summary>
    private const string Secret = "token 5f3a of Anna in /home/anna says hello";

    private string Folder => Path.Combine(DataFolder, "crashes");

    [Fact]
    public void Errors_reach_the_server_once_and_without_anything_private()
    {
        StartGame();
        for (int i = 0; i < 3; i++)
            Log.Exception(Failure());
        ExpectErrors("hello");
        var reports = Reports();
        // Gives a second report time to arrive, in case the three equal errors weren't merged.
        Run(3);
        string text = Assert.Single(Reports());
        Assert.Equal(reports, [text]);
        // "of" and "in" can stand in any report. For them the check looks for a slash instead,
        // which would show a path.
        foreach (string part in Secret.Split(' '))
            Assert.DoesNotContain(part is "of" or "in" ? "/" : part, text, StringComparison.OrdinalIgnoreCase);
        var error = JsonNode.Parse(text)!["errors"]![0]!;
        Assert.Equal("System.InvalidOperationException", (string?)error["type"]);
        Assert.Contains("CrashReportTests.Fail (CrashReportTests.cs:", (string?)error["at"]![0]);
    }

    [Fact]
    public void Reports_wait_on_the_disk_until_the_server_answers_again()
    {
        StartGame();
        var settings = new CrashReportSettings { StoreFolder = Folder, ReportsSurvived = true, RetrySeconds = 1, MostRetries = 1, MostStored = 2 };
        var client = new CrashReportClient(settings with { Deduplication = CrashDeduplication.None }, new Dictionary<string, string>());
        // Without deduplication these are five reports, of which MostStored leaves two.
        for (int i = 0; i < 5; i++)
            Log.Exception(Failure());
        ExpectErrors("hello");
        client.Update("");
        Assert.Equal(2, Directory.GetFiles(Folder).Length);

        // A second client on the same folder has to send what the first has left there.
        var next = new CrashReportClient(settings with { ReportsSurvived = false }, new Dictionary<string, string>());
        Until(() =>
        {
            next.Update($"{GlobalSettingsManager.instance!.currentServerEnvironment!.webAPIHost}/crashes");
            return Directory.GetFiles(Folder).Length == 0;
        });
    }

    private List<string> Reports()
    {
        List<string> found = [];
        Until(() => (found = OnServer(() => Part<Store>()
            .List("SELECT text FROM reports WHERE kind = 'crash'", static row => row.GetString(0)))).Count > 0);
        return found;
    }

    private static Exception Failure()
    {
        try
        {
            Fail();
            // Reached only if Fail returned. The catch below doesn't take this type, so the test
            // would fail.
            throw new NotSupportedException();
        }
        catch (InvalidOperationException failure)
        {
            return failure;
        }
    }

    private static void Fail() => throw new InvalidOperationException(Secret);
}
