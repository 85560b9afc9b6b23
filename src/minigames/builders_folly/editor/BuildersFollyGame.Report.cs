/*
 * Builds a text report on whether each level can meet its goals. GetLevelGoals walks the goals of
 * a level, and GetInput follows each recipe down to its raw materials. On the way it fills two
 * lists that GetLevelGoals owns: materials with an entry for each use, stations with one for each
 * kind. These are then compared with the level's start amounts and station counts.
 */
using System.Text;
using static BuildersFollyData;
using static BuildersFollyResource;

// Checks whether levels have the materials and stations that their goals need.
public partial class BuildersFollyGame
{
    /// <summary>
    /// Only these names are compared with the start amounts. Another material still shows in the
    /// recipe, but gets no mismatch line.
    /// </summary>
    private static readonly string[] _countedMaterials = ["Bones", "Fabric", "Logs", "Ore", "Stones", "Vines"];

    /// <summary>Describes the levels, and how everything is made that they ask for. The names of materials are compared in English.</summary>
    public string GetLevelGoals(BuildersFollyLevel_Scriptable[] levels)
    {
        var text = new StringBuilder();
        for (int i = 0; i < levels.Length; i++)
        {
            var level = levels[i];
            // Both lists are new for each level, so needs add up over its goals but don't carry
            // over to the next level.
            List<BuildersFollyResource> materials = [];
            List<EStationType> stations = [];
            text.Append($"Level-{i} has {level.goals.Length} goal(s)\n");
            for (int k = 0; k < level.goals.Length; k++)
            {
                var goal = level.goals[k];
                text.Append($" - goal {k + 1} is ");
                if (goal.dyeColor != EResourceColor.White)
                    text.Append($"!COLOR! {goal.dyeColor} ");
                // Mixed isn't White either, so it gets the color note and this error, but adds no
                // Dye station.
                if (goal.dyeColor == EResourceColor.Mixed)
                    text.Append("\n!ERROR!  Mixed is not a supported color to make.\n");
                else if (goal.dyeColor != EResourceColor.White)
                    Need(stations, EStationType.Dye);
                text.Append(GetInput(goal.goalResource, "", materials, stations)).Append('\n');
            }
            foreach (string name in _countedMaterials)
            {
                int have = level.resourceInfos.Where(info => info.resource.ResourceName == name).Sum(static info => info.startAmount);
                text.Append(GetMismatch(name, materials.Count(material => material.ResourceName == name), have));
            }
            text.Append(GetStationMatchInfo(level.numberOfCutStations, EStationType.Cut, stations));
            text.Append(GetStationMatchInfo(level.numberOfSewStations, EStationType.Sew, stations));
            text.Append(GetStationMatchInfo(level.numberOfKilnStations, EStationType.Kiln, stations));
            text.Append(GetStationMatchInfo(level.numberOfDyeStations, EStationType.Dye, stations));
            text.Append(GetStationMatchInfo(level.numberOfBuildStations, EStationType.Build, stations));
            // The calls above crossed off their kinds, so only a kind that none of them checks is
            // left. Resource can't be, as GetInput returns before noting it.
            for (int k = stations.Count - 1; k >= 0; k--)
                text.Append($"why is {stations[k]} here?\n");
            text.Append('\n');
        }
        return text.ToString();
    }

    private static void Need(List<EStationType> stations, EStationType station)
    {
        if (!stations.Contains(station))
            stations.Add(station);
    }

    /// <summary>Describes how something is made, and notes what that takes.</summary>
    private string GetInput(BuildersFollyResource product, string indent, List<BuildersFollyResource> materials, List<EStationType> stations)
    {
        string text = $"{indent}{product.ResourceName}, from a {product.requiredStation} station";
        if (product.requiredStation == EStationType.Resource)
        {
            // Duplicates are kept on purpose of the count: two Logs in a recipe add two entries.
            // The recursion ends here, so a recipe must not lead back to itself.
            materials.Add(product);
            return text;
        }
        Need(stations, product.requiredStation);
        if (product.requiredStation is EStationType.Cut or EStationType.Sew or EStationType.Kiln)
            text += $" (option {product.resourceOption})";
        text += $" ({GetEntry(product)})\n";
        for (int i = 0; i < product.input.Length; i++)
        {
            // A raw material returns without a line break, so Build adds one after its first input
            // to separate the second.
            text += GetInput(product.input[i], indent + " --- ", materials, stations);
            if (i == 0 && product.requiredStation == EStationType.Build)
                text += "\n";
        }
        return text;
    }

    /// <summary>The place of a product in the list of its station. -1 if it isn't there.</summary>
    private int GetEntry(BuildersFollyResource product) => buildersFollyData.StationData.Reverse()
        .Where(data => data.stationType == product.requiredStation)
        .Select(data => Array.LastIndexOf(data.resources, product))
        .FirstOrDefault(static place => place >= 0, -1);

    /// <summary>
    /// With a need of 4, having 3 gives !ERROR! and having 5 gives !WARNING!.
    /// </summary>
    private static string GetMismatch(string name, int need, int have) =>
        need == have ? "" : $"{(have < need ? "!ERROR!" : "!WARNING!")} {name} Mismatch - need: {need} - have: {have}\n";

    private static string GetStationMatchInfo(int count, EStationType station, List<EStationType> needed)
    {
        // Remove tells whether the kind was needed and also crosses it off, so it must run even if
        // count is 0. How many stations there are doesn't matter, only whether there are some.
        bool isNeeded = needed.Remove(station);
        return (count != 0, isNeeded) switch
        {
            (true, false) => $"!WARNING! Station - {station}: has some to place, but doesn't need any\n",
            (false, true) => $"!ERROR! Station - {station}: needs some, but doesn't have any to place\n",
            _ => "",
        };
    }
}
