using Microsoft.Extensions.Logging;

namespace Tamsel.Server;

/// <summary>Hands the server's log lines to the program that it runs in.</summary>
internal sealed class LogForwarder(Action<LogLevel, string> write) : ILoggerProvider
{
    public ILogger CreateLogger(string categoryName) => new Forwarding(write, categoryName[(categoryName.LastIndexOf('.') + 1)..]);

    public void Dispose() { }

    private sealed class Forwarding(Action<LogLevel, string> write, string category) : ILogger
    {
        public IDisposable? BeginScope<TState>(TState state) where TState : notnull => null;

        public bool IsEnabled(LogLevel logLevel) => logLevel != LogLevel.None;

        public void Log<TState>(LogLevel logLevel, EventId eventId, TState state, Exception? exception, Func<TState, Exception?, string> formatter) =>
            write(logLevel, $"Server, {category}: {formatter(state, exception)}{(exception is null ? "" : $"\n{exception}")}");
    }
}
