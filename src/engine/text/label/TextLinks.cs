namespace Tamsel.Engine;

/// <summary>Makes the links of the label beside it react to clicks.</summary>
public sealed class TextLinks : Behaviour, IPointerClick
{
    /// <summary>With the link's id.</summary>
    public WiredEvent<string> onPress = new();

    public void OnPointerClick(PointerEvent pointer) => throw new NotImplementedException();
}
