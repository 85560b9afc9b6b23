/*
 * Checks that Log.Info returns normally although the error console and a subscriber of Log.Written
 * both throw.
 */
namespace Tamsel.Engine.Tests;

public class LogTests
{
    private sealed class ClosedTerminal(TextWriter console) : StringWriter
    {
        public override void WriteLine(string? text)
        {
            // Other lines still reach the real console, as other tests may log meanwhile.
            if (text?.Contains("told to nobody") == true)
                throw new IOException();
            console.WriteLine(text);
        }
    }

    [Fact]
    public void A_closed_terminal_disturbs_nobody()
    {
        var console = Console.Error;
        Console.SetError(new ClosedTerminal(console));
        Log.Written += Fail;
        try
        {
            Log.Info("told to nobody");
        }
        finally
        {
            // Both are shared by the whole process, so they are restored even on failure.
            Log.Written -= Fail;
            Console.SetError(console);
        }

        static void Fail(LogLine line) => throw new IOException();
    }
}
