namespace Ardmoth;

/// <summary>Knows whether its settings make sense.</summary>
public interface IValidates
{
    bool IsValid();
}
