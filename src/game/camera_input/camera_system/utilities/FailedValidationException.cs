namespace Ardmoth;

/// <summary>Thrown for objects with invalid settings. See <see cref="IValidates"/>.</summary>
public class FailedValidationException : Exception
{
    public FailedValidationException() { }
    public FailedValidationException(string message) : base(message) { }
    public FailedValidationException(string message, Exception inner) : base(message, inner) { }
}
