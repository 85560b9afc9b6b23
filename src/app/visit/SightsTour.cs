using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Steps onto the harbour master's scales and reads the sign beside them.</summary>
internal sealed class SightsTour : Tour
{
    /// <summary>This tour begins at the dock, where players arrive.</summary>
    internal override int Order => 44;

    private static readonly Vector3 _scales = new(-2.8f, 0, -22), _sign = new(-1.4f, 0, -20.6f);

    internal override IEnumerable<Step> Steps()
    {
        yield return VisitorLegs.WalkTo("the scales", _scales);
        yield return new("what goes into the book", static () => CoreWindowManager.GetWindow<UI_Window_DialogNode>().OrNull() is { IsOpen: true });
        yield return Step.Frames(30);
        yield return Step.Picture("scales");
        yield return VisitorLegs.WalkTo("the sign", _sign);
        yield return new("the offer to read", static () => InteractionManager.instance!.PrimaryInteractable is Interaction);
        yield return VisitorLegs.Use("the keys", static () => CoreWindowManager.GetWindow<UI_Window_ControlTypesInfo>().OrNull() is { IsOpen: true });
        yield return Step.Frames(20);
        yield return Step.Picture("keys");
        yield return Step.Do("the window closed", UI_Window_ControlTypesInfo.CloseWindow);
        yield return new("the world again", static () => !CoreWindowManager.GetWindow<UI_Window_ControlTypesInfo>().Exists());
    }
}
