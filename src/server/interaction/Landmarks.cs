using System.Globalization;
using System.Numerics;

namespace Tamsel.Server;

/// <summary>Notices who comes to a landmark. Each landmark counts once for each player.</summary>
[ServerPart]
internal sealed class Landmarks(Moves moves, UserVars userVars, Experience experience)
{
    /// <summary>The variable with the landmarks that a player has found, by the numbers of their definitions.</summary>
    internal const string Found = CraftableItemDefDefines.LANDMARKSFOUND;

    public void Look(Room room, Player player)
    {
        if (room.Level.Landmarks.Count == 0 || !player.IsReady || !moves.HasArrived(player))
            return;
        string? here = room.Level.Landmarks.Find(landmark => IsAt(landmark, player.Place.Position))?.Id;
        if (here == player.Landmark)
            return;
        player.Landmark = here;
        if (here is null)
            return;
        int number = int.Parse(here, CultureInfo.InvariantCulture);
        if (userVars.GetAll(player.Uuid, Found).ContainsKey(number))
            return;
        userVars.Set(player, Found, 1, number);
        experience.Reward(player, AchievementActionType.Visit, thing: here, tags: AchievementTag.First);
    }

    private static bool IsAt(LandmarkFacts landmark, Vector3 place) =>
        Vector2.Distance(new(landmark.Position.X, landmark.Position.Z), new(place.X, place.Z)) <= landmark.Range;
}
