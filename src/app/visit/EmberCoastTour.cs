/*
 * Travels to the port, passes the gate to Ember Coast, walks its paths with a picture at each
 * sight, and returns through the gate to the port's market. The legs form one chain: each starts
 * where the one before ended, so changing the end of one means changing the start of the next. The
 * path strings hold the x and z of each place in pairs, as the vectors between them show.
 */
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Goes through the port's gate to Ember Coast, and walks along all its paths.</summary>
internal sealed class EmberCoastTour : Tour
{
    // Two long walks in a row would keep the other visitors waiting, so this one comes late.
    internal override int Order => 910;

    /// <summary>
    /// The collection expression is filled when Steps is called, so each spread is enumerated
    /// before the first step is carried out. Whatever depends on the state of the world at that
    /// moment must stand inside a step's lambda, as the test for the popup in the gate does.
    /// </summary>
    internal override IEnumerable<Step> Steps() =>
    [
        .. LandQuestsTour.Travel(LevelDefDefines.MARKETPORT),
        .. LandsTour.Run("the gate", "0.4 13  0.4 17  3 19.4  5.6 20.4"),
        .. LandsTour.Pass("Ember Coast", new(6.2f, 0, 23.4f), LevelDefDefines.EMBERCOAST),
        VisitorLegs.WalkTo("the beach", new(8, 0, -36), Key.LeftShift),
        VisitorLegs.WalkTo("the first crystals", new(7, 0, -31)),
        Step.Picture("embercoast"),
        .. LandsTour.Run("the main path", "5 -20  7 -6  3 8  -4 17"),
        VisitorLegs.WalkTo("the warm terraces", new(-8, 0, 19)),
        LandsTour.Hears("Pools", 12),
        Step.Picture("embercoast-terraces"),
        .. LandsTour.Run("the west wood", "-3 24  -4 38  -10 45  -25 44  -31 38"),
        Step.Picture("embercoast-wood"),
        .. LandsTour.Run("the shoulder", "-25 44  -10 45  -2 38  -2 26  3 8  8 18  12 26  10.5 31"),
        Step.Picture("embercoast-shoulder"),
        .. LandsTour.Run("the geysers", "12 26  8 18  3 8  7 -6  16 -4  24 2  30 3"),
        Step.Picture("embercoast-geysers"),
        .. LandsTour.Run("the east cliff", "26 1  32 -9  42 -15  49 -14  50 -7"),
        Step.Picture("embercoast-cliff"),
        // Further in, mud monsters would catch the visitor.
        .. LandsTour.Run("the mud flats", "49 -14  42 -15  33 -18  28 -27"),
        Step.Picture("embercoast-mud"),
        .. LandsTour.Run("Ring Head", "22 -32  8 -32  5 -39  -4 -43  -16 -45"),
        VisitorLegs.WalkTo("the statue", new(-20.5f, 0, -46)),
        Step.Picture("embercoast-statue"),
        .. LandsTour.Run("the gate", "-16 -45  -4 -43  5 -39  11.6 -39.6"),
        VisitorLegs.WalkUntil("in the gate", new(14.6f, 0, -42.5f), static () =>
            CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull() is { IsOpen: true }),
        Step.Press("YesButton"),
        LandsTour.At("the port", LevelDefDefines.MARKETPORT),
        .. LandsTour.Run("the market", "3 19.4  0.4 17  0.4 13  2 5"),
    ];
}
