namespace Tamsel.Interaction.Tests;

/// <summary>Landmarks and places with names.</summary>
public class LandmarkTests : WorldTest
{
    [Fact]
    public void A_landmark_counts_once_and_is_then_on_the_map()
    {
        int finds = 0;
        var names = new List<string>();
        Arrive();
        CoreMessageManager.AddListener<LandmarkFoundMessage>(_ => finds++);
        CoreMessageManager.AddListener<LocationVolumeMessage>(place =>
            names.Add($"{(place.LocationEntered ? "in" : "out of")} {place.LocationName}"));
        RoomManager.instance!.LoadLevel(LevelDefDefines.FERNHOLLOW);
        UntilIn(LevelDefDefines.FERNHOLLOW);
        var hall = Objects.Find("SunkenHall")!.Get<Landmark>()!;
        var player = Avatar_Local.instance!;
        var start = player.Transform.Position;
        Assert.False(Landmark.IsFound(hall.landmarkDefId));
        Assert.False(IsOnMap());

        GoTo(hall.Transform.Position + new Vector3(6, 1, 0));
        Until(() => finds == 1 && IsOnMap());
        Assert.Equal("Location_SunkenHall", player.GetLocation()?.def.defName);
        GoTo(start);
        Assert.Equal("out of Sunken Hall", names[^1]);
        GoTo(hall.Transform.Position + new Vector3(6, 1, 0));
        Assert.Equal(1, finds);

        bool IsOnMap() => MinimapManager.instance!.minimapBlips.Any(static blip => blip.blipType == EBlipType.SpecificLocation);

        void GoTo(Vector3 place)
        {
            player.Transform.Position = place;
            // The server follows the player at the speed of a creature.
            Run(20);
        }
    }
}
