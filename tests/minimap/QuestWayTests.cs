namespace Tamsel.Minimap.Tests;

/// <summary>The arrow leads players on foot to what their quests need.</summary>
public class QuestWayTests : WorldTest
{
    /// <summary>Holds the marks for players who glide.</summary>
    private const string InTheAir = "InTheAir";

    [Theory]
    [InlineData(LevelDefDefines.CITYULMORA)]
    [InlineData(LevelDefDefines.MARKETPORT)]
    [InlineData(LevelDefDefines.FERNHOLLOW)]
    [InlineData(LevelDefDefines.EMBERCOAST)]
    public void A_way_leads_from_the_place_of_arrival_to_each_mark(string level)
    {
        Arrive();
        if (level != Island)
            Travel(level);
        var marks = CoreLevelBase.instance!.SceneObject.Scene!.Roots
            .SelectMany(static root => root.GetAllInChildren<MinimapBlipMainQuestNavIndicator>(inactive: true)).ToList();
        Assert.NotEmpty(marks);
        // The marks themselves only appear with their quests.
        var way = new SceneObject("Mark").Add<MinimapBlipMainQuestNavIndicator>();
        List<string> unreached = [];
        foreach (var mark in marks.Where(static mark => OwnerOf(mark) != InTheAir && mark.Get<MinimapBlip>()!.hasArrow))
        {
            way.Transform.Position = mark.Transform.Position;
            // The game searches again, too: something that moves may have been in the way.
            for (int tries = 0; tries == 0 || !way.HasPath && tries < 4; tries++)
            {
                var search = way.StartRoutine(way.MakePath());
                Until(() => !search.IsRunning);
            }
            if (!way.HasPath)
                unreached.Add($"{OwnerOf(mark)} at {mark.Transform.Position:0.0}");
        }
        Assert.Empty(unreached);
    }

    private static string? OwnerOf(MinimapBlipMainQuestNavIndicator mark) => mark.SceneObject.Parent!.Parent.OrNull()?.Name;
}
