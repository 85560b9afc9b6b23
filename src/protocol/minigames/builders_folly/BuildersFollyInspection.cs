using Product = BuildersFollyRules.Product;
using Station = BuildersFollyPlan.Station;

/// <summary>
/// Finds out what a plan delivers, if it is possible at all. Saws are left out: they can only stop deliveries, and the client then reports fewer.
/// </summary>
public sealed class BuildersFollyInspection
{
    private const string Build = "Build", Dye = "Dye";

    private static readonly object _cart = new(), _block = new();

    private readonly BuildersFollyBoard _board;
    private readonly List<BuildersFollyCraft> _crafts;
    private readonly BuildersFollyPlan _plan;

    /// <summary>What lies in each cell: a pile, a station, a path, the cart or a block.</summary>
    private readonly Dictionary<BuildersFollyCell, object> _taken = [];

    private BuildersFollyInspection(BuildersFollyBoard board, List<BuildersFollyCraft> crafts, BuildersFollyPlan plan)
    {
        (_board, _crafts, _plan) = (board, crafts, plan);
        foreach (var cell in board.Blocks)
            _taken[cell] = _block;
        foreach (var cell in board.Carts)
            _taken[cell] = _cart;
        foreach (var pile in board.Piles)
            _taken[pile.Cell] = pile;
    }

    /// <returns>Nothing if the plan breaks a rule.</returns>
    public static List<Product> DeliveriesOf(BuildersFollyBoard board, List<BuildersFollyCraft> crafts, BuildersFollyPlan plan)
    {
        var inspection = new BuildersFollyInspection(board, crafts, plan);
        if (!plan.Stations.TrueForAll(inspection.Place) || !plan.Paths.TrueForAll(inspection.Lay) || !inspection.HasMaterial())
            return [];
        return [.. inspection.PathsTo(_cart).Select(inspection.Carried).OfType<Product>()];
    }

    private static int SizeOf(string station) => station switch { "Cut" => 3, Build or "Kiln" => 2, Dye => 4, _ => 1 };

    /// <summary>Stations need free cells beside each other. Only paths may lie at the edge of the board.</summary>
    private bool Place(Station station)
    {
        string kind = _crafts.ElementAtOrDefault(station.Kind)?.Kind ?? "";
        if (!_board.Stations.Contains(kind) || station.Cells.Count != SizeOf(kind))
            return false;
        return station.Cells.TrueForAll(cell => cell.Column > 0 && cell.Row > 0 && cell.Column < _board.Columns - 1 && cell.Row < _board.Rows - 1
            && (station.Cells.Count == 1 || station.Cells.Exists(cell.IsBeside)) && _taken.TryAdd(cell, station));
    }

    /// <summary>Paths lead over free cells from a material or station to a station or the cart. One path leaves each station.</summary>
    private bool Lay(List<BuildersFollyCell> path)
    {
        if (path.Count < 3 || _taken.GetValueOrDefault(path[0]) is not (BuildersFollyPile or Station)
            || _taken.GetValueOrDefault(path[^1]) is not { } end || end is not Station && end != _cart
            || _taken[path[0]] is Station start && _plan.Paths.Exists(other => !ReferenceEquals(other, path) && IsAt(other, 0, start)))
            return false;
        for (int i = 1; i < path.Count; i++)
        {
            var cell = path[i];
            if (!cell.IsBeside(path[i - 1]))
                return false;
            bool isOnBoard = cell.Column >= 0 && cell.Row >= 0 && cell.Column < _board.Columns && cell.Row < _board.Rows;
            if (i < path.Count - 1 && (!isOnBoard || !_taken.TryAdd(cell, path)))
                return false;
        }
        return true;
    }

    private bool IsAt(List<BuildersFollyCell> path, Index end, object thing) =>
        path.Count > 0 && ReferenceEquals(_taken.GetValueOrDefault(path[end]), thing);

    /// <summary>Each path from a material uses one unit. Several piles of the same material share them.</summary>
    private bool HasMaterial() => _plan.Paths.Select(path => (_taken[path[0]] as BuildersFollyPile)?.Good).OfType<Product>()
        .GroupBy(static good => good).All(used => used.Count() <= _board.Piles.Where(pile => pile.Good == used.Key).Sum(static pile => pile.Amount));

    private IEnumerable<List<BuildersFollyCell>> PathsTo(object thing) => _plan.Paths.Where(path => IsAt(path, ^1, thing));

    /// <summary>What a worker carries along a path. One path leaves each station, so this comes to an end.</summary>
    private Product? Carried(List<BuildersFollyCell> path) => _taken[path[0]] switch
    {
        BuildersFollyPile pile => pile.Good,
        Station station => Made(station),
        _ => null,
    };

    private Product? Made(Station station)
    {
        var (kind, products) = _crafts[station.Kind];
        // Each entrance has a cell of its own. The first part comes in at the first one.
        List<BuildersFollyCell>[] paths = [.. PathsTo(station).OrderBy(path => station.Cells.IndexOf(path[^1]))];
        Product[] goods = [.. paths.Select(Carried).OfType<Product>()];
        if (paths.Length != (kind == Build ? 2 : 1) || goods.Length < paths.Length)
            return null;
        if (kind == Dye)
            return _crafts[goods[0].Station].Products[goods[0].Resource].CanBeDyed ? goods[0] with { Dye = station.Dye } : null;
        // Recipes take ingredients of any colour.
        var plain = goods.Select(static good => good with { Dye = 0 }).Order(_order);
        int made = products.FindIndex(product =>
            (kind == Build || product.Option == station.Option) && product.Ingredients.Order(_order).SequenceEqual(plain));
        int? second = kind == Build && _taken[paths[1][0]] is Station ? goods[1].Dye : null;
        return made < 0 ? null : new Product(made, station.Kind, BuildersFollyRules.ColorOf(goods[0].Dye, second));
    }

    private static readonly Comparer<Product> _order =
        Comparer<Product>.Create(static (one, other) => (one.Station, one.Resource).CompareTo((other.Station, other.Resource)));
}
