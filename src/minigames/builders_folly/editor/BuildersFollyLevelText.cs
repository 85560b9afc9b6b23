/*
 * Turns a level into XML text and writes texts into the developer's levels folder. The editor's
 * save button first stores the board in the level with SaveData, then passes the result of Write
 * to Save. The report button uses Save alone, with plain text.
 */
using System.Xml.Linq;
using static BuildersFollyData;
using static BuildersFollyLevel_Scriptable;

/// <summary>Writes levels in the form of the files that the game is built from.</summary>
public static class BuildersFollyLevelText
{
    private const string Goods = "minigames/builders_folly/goods/";

    /// <summary>Writes a text into the folder with the developer's levels.</summary>
    public static void Save(string name, string text)
    {
        // GetFileName drops folders from the name, so a level called "a/b" is written as b.xml
        // directly in the levels folder.
        string file = Path.Combine(Folders.Data, "levels", Path.GetFileName(name));
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        // Replaces a file of the same name. The folder must exist by now, which the line above
        // sees to.
        File.WriteAllText(file, text);
        Dbg.Log($"Written: {file}");
    }

    /// <summary>
    /// Rows returns null for a grid without level pieces, and XElement skips null content, so that
    /// grid has no element at all. Element names taken with nameof change if the type is renamed,
    /// while the attribute names are plain strings and don't follow their fields.
    /// </summary>
    public static string Write(BuildersFollyLevel_Scriptable level) => new XElement(nameof(BuildersFollyLevel_Scriptable),
        new XAttribute("levelName", level.levelName), new XAttribute("gridSize", level.gridSize),
        new XAttribute("numberOfCutStations", level.numberOfCutStations), new XAttribute("numberOfSewStations", level.numberOfSewStations),
        new XAttribute("numberOfBuildStations", level.numberOfBuildStations), new XAttribute("numberOfKilnStations", level.numberOfKilnStations),
        new XAttribute("numberOfDyeStations", level.numberOfDyeStations),
        new XElement("goals", level.goals.Select(static goal => new XElement(nameof(BuildersFollyGoal),
            new XAttribute("goalResource", Goods + goal.goalResource.Name), new XAttribute("goalPoints", goal.goalPoints),
            new XAttribute("dyeColor", goal.dyeColor)))),
        new XElement("resourceInfos", level.resourceInfos.Select(static info => new XElement(nameof(ResourceInfo),
            new XAttribute("resource", Goods + info.resource.Name), new XAttribute("startAmount", info.startAmount),
            new XAttribute("gridXspot", info.gridXspot), new XAttribute("gridZspot", info.gridZspot)))),
        new XElement("fixedTileInfos", level.fixedTileInfos.Select(static info => new XElement(nameof(FixedTileInfo),
            new XAttribute("gridXspot", info.gridXspot), new XAttribute("gridZspot", info.gridZspot),
            new XAttribute("turnOffTopMat", info.turnOffTopMat), new XAttribute("turnOffBottomMat", info.turnOffBottomMat),
            new XAttribute("turnOffLeftMat", info.turnOffLeftMat), new XAttribute("turnOffRightMat", info.turnOffRightMat)))),
        Rows("rowsInfo_CenterGrid", level.RowsInfo_CenterGrid), Rows("rowsInfo_CornerGrid", level.RowsInfo_CornerGrid),
        Rows("rowsInfo_vSideGrid", level.RowsInfo_vSideGrid), Rows("rowsInfo_hSideGrid", level.RowsInfo_hSideGrid)).ToString();

    /// <summary>Only the level's own tiles are written, not what somebody has built to try it. Null for a grid without any.</summary>
    private static XElement? Rows(string name, RowInfo[] rows) => !Array.Exists(rows, static row => Array.Exists(row.columnsInfo, IsOwn)) ? null
        : new XElement(name, rows.Select(static row => new XElement(nameof(RowInfo),
            new XAttribute("columnsInfo", string.Join(' ', row.columnsInfo.Select(static type => IsOwn(type) ? type : 0))),
            new XAttribute("rotationInfo", string.Join(' ', row.rotationInfo.Select((turns, i) => IsOwn(row.columnsInfo[i]) ? turns : 0))))));

    /// <summary>
    /// Rows writes 0 for the type and the turns of an entry that fails this test, instead of
    /// leaving it out, so the others keep their columns: a row with a level piece only in its third
    /// cell begins with "0 0". Turns are matched to types by index, so rotationInfo must not be
    /// longer than columnsInfo.
    /// </summary>
    private static bool IsOwn(int type) => ((ETileTypes)type).IsLevelPiece();
}
