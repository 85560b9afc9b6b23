/// <summary>The cells of a rune board, as its rules need them. The server keeps them as plain data, the client as objects of the scene.</summary>
public interface IRuneCells
{
    /// <summary>Returns null outside of the board.</summary>
    RuneType? TypeAt(HexCoord cell);

    /// <summary>What the rune in the cell counts: 1, or more if a cyclone has collected others there.</summary>
    int ScoreAt(HexCoord cell);
}
