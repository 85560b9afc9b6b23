using Product = BuildersFollyRules.Product;

/// <summary>What the server knows of the board of a level.</summary>
/// <param name="Stations">The kinds of stations that the level offers.</param>
public sealed record BuildersFollyBoard(int Columns, int Rows, List<BuildersFollyCell> Blocks, List<BuildersFollyCell> Carts,
    List<BuildersFollyPile> Piles, List<string> Stations);

/// <summary>A material on the board.</summary>
public sealed record BuildersFollyPile(BuildersFollyCell Cell, Product Good, int Amount);

/// <summary>A kind of station, and what it can make.</summary>
public sealed record BuildersFollyCraft(string Kind, List<BuildersFollyRecipe> Products);

/// <param name="Option">Which of several products of the same ingredient this is.</param>
public sealed record BuildersFollyRecipe(List<Product> Ingredients, int Option, bool CanBeDyed);
