namespace Ardmoth;

/// <summary>An object that can check its own settings.</summary>
public interface IValidates
{
    bool IsValid();
}
