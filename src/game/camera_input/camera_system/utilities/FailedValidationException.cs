namespace Ardmoth;

/// <summary>Something was used whose settings make no sense.</summary>
public class FailedValidationException : Exception
{
    public FailedValidationException() { }
    public FailedValidationException(string message) : base(message) { }
    public FailedValidationException(string message, Exception inner) : base(message, inner) { }
}
