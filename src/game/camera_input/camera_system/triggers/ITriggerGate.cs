namespace Ardmoth;

/// <summary>Can block the trigger to which it belongs.</summary>
public interface ITriggerGate : IComponent
{
    void TriggerWasEntered(Collider other);
    bool IsTriggerBlocked();
    bool IsActive { get; }
}
