using System.Numerics;
using System.Text.Json.Nodes;
using Server;

namespace Tamsel.Server;

/// <summary>Notes what players take photos of, and counts it for the challenges of the season.</summary>
[ServerPart]
internal sealed class Selfies(Reports reports, Season season, HomeVisits visits)
{
    /// <summary>No landmark can be seen from farther away.</summary>
    private const float Sight = 120;

    /// <summary>Clients look for clothes up to 20 metres. Others walk on before the photo is here.</summary>
    private const float SightOfClothes = 25;

    [Command(XtCmd.AnalyticsSelfie)]
    public void KeepPhoto(Player player, SelfieRequest request)
    {
        reports.AddOf(player, "photo", () => new JsonObject
        {
            ["place"] = request.VolumeDefId, ["shows"] = new JsonArray([.. request.ShownDefIds.Select(id => JsonValue.Create(id))]),
        }.ToJsonString());
        if (player.Room is not { } room)
            return;
        foreach (string thing in ThingsAround(player.Place.Position, room).Intersect(request.ShownDefIds))
            season.Count(player, AchievementActionType.SelfieShot, thing: thing, key: thing);
    }

    /// <summary>Landmarks, what creatures wear, and the furniture of a home.</summary>
    private IEnumerable<string> ThingsAround(Vector3 place, Room room) =>
        room.Level.Landmarks.Where(landmark => Vector3.Distance(landmark.Position, place) <= Sight).Select(static landmark => landmark.Id)
            .Concat(room.Players.Concat<IInhabitant>(room.Residents)
                .Where(creature => Vector3.Distance(creature.Place.Position, place) <= SightOfClothes)
                .SelectMany(static creature => Looks.ClothesOf(creature.Look)))
            .Concat(visits.FurnitureIn(room));
}
