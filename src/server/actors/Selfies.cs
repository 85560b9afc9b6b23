using System.Numerics;
using System.Text.Json.Nodes;
using Server;

namespace Tamsel.Server;

/// <summary>Notes what players take photos of, and counts landmarks for the challenges of the season.</summary>
[ServerPart]
internal sealed class Selfies(Reports reports, Season season)
{
    /// <summary>No landmark can be seen from farther away.</summary>
    private const float Sight = 120;

    [Command(XtCmd.AnalyticsSelfie)]
    public void KeepPhoto(Player player, SelfieRequest request)
    {
        reports.AddOf(player, "photo", () => new JsonObject
        {
            ["place"] = request.VolumeDefId, ["shows"] = new JsonArray([.. request.ShownDefIds.Select(id => JsonValue.Create(id))]),
        }.ToJsonString());
        foreach (var landmark in player.Room?.Level.Landmarks ?? [])
        {
            if (request.ShownDefIds.Contains(landmark.Id) && Vector3.Distance(landmark.Position, player.Place.Position) <= Sight)
                season.Count(player, AchievementActionType.SelfieShot, thing: landmark.Id, key: landmark.Id);
        }
    }
}
