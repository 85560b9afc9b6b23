using static BuildersFollyData;
using static BuildersFollyResource;

// What stations make.
public partial class BuildersFollyGame
{
    /// <summary>
    /// Finds out what a station makes of what it gets. If the player has chosen a third product and there are only two, the choice goes on
    /// in the same direction.
    /// </summary>
    /// <param name="inLeft">Whether the player went to the left through the products.</param>
    /// <returns>Null if something is missing, junk if the ingredients don't belong together.</returns>
    public BuildersFollyResource? UpdateInfoOutput(BuildersFollyStationTile station, bool inLeft)
    {
        if (!station.isValid || ProductOf(station.inputTile.ElementAtOrDefault(0)).OrNull() is not { } first)
            return null;
        var second = station.tileType == ETileTypes.StationBuild ? ProductOf(station.inputTile.ElementAtOrDefault(1)) : null;
        if (station.tileType == ETileTypes.StationBuild && !second.Exists())
            return null;
        if (station.stationType == EStationType.Dye)
            return first.canBeDyed ? first : junkResource;
        if (Array.FindLast(buildersFollyData.StationData, data => data.stationType == station.stationType) is not { } book)
            return null;
        if (second.Exists())
        {
            return Array.FindLast(book.resources, product => product.input.Length == 2
                && (product.input.SequenceEqual([first, second]) || product.input.SequenceEqual([second, first]))).OrNull() ?? junkResource;
        }
        var products = book.resources.Where(product => product.input.Length > 0 && ReferenceEquals(product.input[0], first)).ToList();
        if (products.FindLast(product => product.resourceOption == station.resourceOption).OrNull() is { } made)
            return made;
        if (products.Count > 2 || station.resourceOption != EResourceOption._3)
            return junkResource;
        station.resourceOption = inLeft ? EResourceOption._2 : EResourceOption._1;
        return products.FindLast(product => product.resourceOption == station.resourceOption).OrNull() ?? junkResource;
    }

    /// <summary>What a tile supplies. Null if that isn't known yet.</summary>
    private BuildersFollyResource? ProductOf(BuildersFollyTile? tile) => tile.OrNull() switch
    {
        BuildersFollyResourceTile resource => resource.resource.OrNull(),
        BuildersFollyStationTile { outPutResource: var product } when product.Exists() =>
            product.requiredStation == EStationType.None ? junkResource : product,
        _ => null,
    };

    /// <summary>Chooses the next or the previous product of a station.</summary>
    public void ChangeOption(BuildersFollyStationTile station, bool toLeft)
    {
        station.resourceOption = (EResourceOption)(((int)station.resourceOption + (toLeft ? 2 : 1)) % 3);
        station.outPutResource = UpdateInfoOutput(station, toLeft);
    }
}
