namespace Tamsel.Engine.Tests;

/// <summary>
/// Base of tests with a running engine, without window, graphics and sound. Errors in the log fail the test unless it expects them.
/// </summary>
public abstract class EngineTest : IDisposable
{
    private readonly List<string> _errors = [];

    protected EngineTest() : this(new LoopOptions { Headless = true }) { }

    protected EngineTest(LoopOptions options)
    {
        Log.Written += Note;
        GameLoop.Start(options with { ContentFolder = "" });
    }

    protected void Frames(int count = 1, float seconds = 0.02f)
    {
        for (int i = 0; i < count; i++)
            GameLoop.Frame(seconds);
    }

    /// <summary>Takes the first error off the list, so that it doesn't fail the test.</summary>
    protected void ExpectError(string part)
    {
        int at = _errors.FindIndex(error => error.Contains(part));
        Assert.True(at >= 0, $"No error holds \"{part}\". Errors: {string.Join('\n', _errors)}");
        _errors.RemoveAt(at);
    }

    private void Note(LogLine line)
    {
        if (line.Kind is LogKind.Error or LogKind.Exception)
            _errors.Add(line.Stack ?? line.Text);
    }

    public void Dispose()
    {
        GameLoop.Stop();
        Log.Written -= Note;
        GC.SuppressFinalize(this);
        Assert.True(_errors.Count == 0, "Unexpected errors:\n" + string.Join('\n', _errors));
    }
}
