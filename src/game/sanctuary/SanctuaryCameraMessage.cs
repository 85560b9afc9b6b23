/// <summary>Which layers the player's camera shows while the home is being decorated, and after.</summary>
public class SanctuaryCameraMessage(int cullingMask) : Message
{
    public readonly int cullingMask = cullingMask;
}
