/*
 * Presses the wheel button on the HUD, waits until the wheel window is open, then presses Action2
 * and waits until the local avatar plays an action. Each picture comes after its wait and some
 * frames more.
 */
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Opens the wheel of gestures and dances.</summary>
internal sealed class GesturesTour : Tour
{
    internal override int Order => 200;

    internal override IEnumerable<Step> Steps()
    {
        yield return Step.Press($"{nameof(UI_Window_HUD)}/EmoteWheelButton");
        yield return new("the wheel of actions", () => CoreWindowManager.GetWindow<UI_Window_AvatarActionWheel>().OrNull() is { IsOpen: true });
        yield return Step.Frames(30);
        yield return Step.Picture("wheel");
        yield return Step.Press("Action2");
        yield return new("a dance", () => Avatar_Local.instance!.AnimationInAction);
        yield return Step.Frames(30);
        yield return Step.Picture("dance");
    }
}
