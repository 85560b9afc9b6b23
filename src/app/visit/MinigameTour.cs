/*
 * Goes through a whole round of a small game, from the sign to its end and back. It reads the two
 * pages of instructions, then makes no move and waits until the button of the final screen can be
 * pointed at, which is how the game gets lost. Coming back must put the creature near the sign
 * again.
 */
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Joins the game that a sign in the port offers, loses it, and comes back to the sign.</summary>
internal sealed class MinigameTour : Tour
{
    private static readonly Vector3 _sign = new(7.2f, 0, -14.4f);

    internal override int Order => 112;

    internal override IEnumerable<Step> Steps()
    {
        foreach (var step in GameLegs.Enter("sign", static () => Hand.PointAt("NextButton"), new(3, 0, -13), _sign))
            yield return step;
        yield return Step.Press("NextButton");
        yield return Step.Frames(20);
        yield return Step.Picture("howToPlay2");
        yield return Step.Press("NextButton");
        // The game may exist while the progress screen still covers it, so both are checked before
        // the picture.
        yield return new("the game", static () => QuickGamesBase.instance.Exists() && !CoreLoadingManager.ProgressScreenIsVisible, 60);
        yield return Step.Frames(30);
        yield return Step.Picture("play");
        yield return new("the end", static () => Hand.PointAt("DoneButton"), 60);
        yield return Step.Press("DoneButton");
        foreach (var step in GameLegs.ComeBack("sign"))
            yield return step;
        // Less than 4 from the sign is near enough, since the creature needn't return to the exact
        // spot.
        yield return new("the place at the sign", static () => Vector3.Distance(Avatar_Local.instance!.Transform.Position, _sign) < 4, 5);
    }
}
