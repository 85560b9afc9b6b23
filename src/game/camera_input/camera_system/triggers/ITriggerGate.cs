namespace Ardmoth;

/// <summary>Holds the volume back that it belongs to.</summary>
public interface ITriggerGate : IComponent
{
    void TriggerWasEntered(Collider other);
    bool IsTriggerBlocked();
    bool IsActive { get; }
}
