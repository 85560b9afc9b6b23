using Microsoft.Extensions.Logging;

namespace Tamsel.Server;

/// <summary>
/// Hands the server's log lines to the program that it runs in. A client that causes very many would fill the disk, so only some pass
/// each second. Errors are counted apart: other lines never push them out.
/// </summary>
internal sealed class LogForwarder(Action<LogLevel, string> write, TimeProvider time) : ILoggerProvider
{
    private const double LinesPerSecond = 2, LinesAtOnce = 200;

    private readonly Lock _gate = new();
    private readonly Allowance _lines = new(time, LinesPerSecond, LinesAtOnce), _errors = new(time, LinesPerSecond, LinesAtOnce);
    private int _left;

    /// <summary>True while the server ends. Requests that are still under way then find its parts closed, which is no fault.</summary>
    public bool IsEnding { get; set; }

    public ILogger CreateLogger(string categoryName) => new CategoryLogger(this, categoryName[(categoryName.LastIndexOf('.') + 1)..]);

    private void Write(LogLevel level, string line)
    {
        int left;
        lock (_gate)
        {
            if (!(level < LogLevel.Error ? _lines : _errors).TryTake())
            {
                _left++;
                return;
            }
            (left, _left) = (_left, 0);
        }
        if (left > 0)
            write(LogLevel.Warning, $"Server: {left} lines were left out here.");
        write(level, line);
    }

    public void Dispose() { }

    private sealed class CategoryLogger(LogForwarder owner, string category) : ILogger
    {
        public IDisposable? BeginScope<TState>(TState state) where TState : notnull => null;

        public bool IsEnabled(LogLevel logLevel) => logLevel != LogLevel.None;

        public void Log<TState>(LogLevel logLevel, EventId eventId, TState state, Exception? exception, Func<TState, Exception?, string> formatter)
        {
            if (!owner.IsEnding || exception is not ObjectDisposedException)
                owner.Write(logLevel, $"Server, {category}: {formatter(state, exception)}{(exception is null ? "" : $"\n{exception}")}");
        }
    }
}
