namespace Tamsel.Engine;

/// <summary>How strongly and how restlessly it blows along the object's forward axis; for components that move plants by it.</summary>
public sealed class WindZone : Component
{
    public float Strength = 0.7f, Turbulence = 15;
}
