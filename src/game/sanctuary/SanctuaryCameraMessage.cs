/// <summary>Sets the layers that the player's camera shows. Decorating the home needs other ones.</summary>
public class SanctuaryCameraMessage(int cullingMask) : Message
{
    public readonly int cullingMask = cullingMask;
}
