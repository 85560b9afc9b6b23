using Product = BuildersFollyRules.Product;

namespace Tamsel.Minigames.Tests;

/// <summary>What the server makes of the plans that players send from the builders' yard.</summary>
public class YardInspectionTests
{
    private const string Straight = "p,0,1,1,1,2,1,3,1,4,1,5,1,6,1,7,1";
    private const string Saw = "3,1,4,1,5,1", ToSaw = " p,0,1,1,1,2,1,3,1", FromSaw = " p,5,1,6,1,7,1";

    /// <summary>A dyer and a pile supply a workbench, whose cells are still missing here.</summary>
    private const string DyedAndPlain =
        "s,2,0,3,2,1,3,1,2,2,3,2 p,0,1,1,1,2,1 p,3,1,4,1,5,1 p,0,1,0,2,0,3,0,4,1,4,2,4,3,4,4,4,4,3,4,2,5,2 p,5,1,6,1,7,1";

    private static readonly Product _logs = new(0, 0, 0);

    /// <summary>Logs for two paths on the left, the cart on the right, and a block in the last row but one.</summary>
    private static readonly BuildersFollyBoard _board =
        new(8, 5, [new(3, 3)], [new(7, 1)], [new BuildersFollyPile(new(0, 1), _logs, 2)], ["Cut", "Dye", "Build"]);

    private static readonly List<BuildersFollyCraft> _crafts =
    [
        new("Resource", [new([], 0, true)]), new("Cut", [new([_logs], 0, true), new([_logs], 1, true)]), new("Dye", []),
        new("Sew", [new([_logs], 0, true)]), new("Build", [new([_logs, _logs], 0, true)]),
    ];

    [Theory]
    [InlineData(Straight, "0 0 0")]
    [InlineData("s,1,0,0," + Saw + ToSaw + FromSaw, "0 1 0")]
    [InlineData("s,1,1,0," + Saw + ToSaw + FromSaw, "1 1 0")]
    [InlineData("s,2,0,3,3,1,4,1,3,2,4,2" + ToSaw + " p,4,1,5,1,6,1,7,1", "0 0 3")]
    [InlineData(Straight + " p,0,1,0,2,1,2,2,2,3,2,4,2,5,2,6,2,7,2,7,1", "0 0 0|0 0 0")]
    // The first part keeps its colour beside one from a pile. If the second part is dyed, the colours mix.
    [InlineData("s,4,0,0,5,1,5,2 " + DyedAndPlain, "0 4 3")]
    [InlineData("s,4,0,0,5,2,5,1 " + DyedAndPlain, "0 4 5")]
    // Nothing comes into the saw, or it has no such product.
    [InlineData("s,1,0,0," + Saw + FromSaw, "")]
    [InlineData("s,1,2,0," + Saw + ToSaw + FromSaw, "")]
    // The paths leave out a cell, begin nowhere, cross each other, a block or the edge of the board, or need more logs than there are.
    [InlineData("p,0,1,1,1,3,1,4,1,5,1,6,1,7,1", "")]
    [InlineData("p,5,1,6,1,7,1", "")]
    [InlineData(Straight + " p,0,1,0,2,1,2,1,1,1,0,2,0,3,0,4,0,5,0,6,0,7,0,7,1", "")]
    [InlineData("p,0,1,0,2,0,3,1,3,2,3,3,3,4,3,5,3,6,3,7,3,7,2,7,1", "")]
    [InlineData("p,0,1,0,0,0,-1,1,-1,2,-1,3,-1,4,-1,5,-1,6,-1,7,-1,7,0,7,1", "")]
    [InlineData(Straight + " p,0,1,0,0,1,0,2,0,3,0,4,0,5,0,6,0,7,0,7,1 p,0,1,0,2,1,2,2,2,3,2,4,2,5,2,6,2,7,2,7,1", "")]
    // Two paths leave one station. Stations are too small, at the edge, in pieces, unknown or not offered.
    [InlineData("s,1,0,0," + Saw + ToSaw + FromSaw + " p,5,1,5,2,6,2,7,2,7,1", "")]
    [InlineData("s,1,0,0,3,1" + ToSaw + " p,3,1,4,1,5,1,6,1,7,1", "")]
    [InlineData("s,1,0,0,3,0,4,0,5,0 p,0,1,0,0,1,0,2,0,3,0 p,5,0,6,0,7,0,7,1", "")]
    [InlineData("s,1,0,0,3,1,5,1,5,2" + ToSaw + FromSaw, "")]
    [InlineData("s,9,0,0," + Saw + ToSaw + FromSaw, "")]
    [InlineData("s,3,0,0,3,1" + ToSaw + " p,3,1,4,1,5,1,6,1,7,1", "")]
    public void Only_possible_plans_deliver(string words, string expected)
    {
        var plan = BuildersFollyPlan.Read(words.Split(' '))!;
        Assert.Equal([BuildersFollyPlan.Command, .. words.Split(' ')], plan.Write());
        Assert.Equal(expected, string.Join('|', BuildersFollyInspection.DeliveriesOf(_board, _crafts, plan)
            .Select(static product => $"{product.Resource} {product.Station} {product.Dye}")));
    }

    [Theory]
    [InlineData("")]
    [InlineData("p,1")]
    [InlineData("s,1,0")]
    [InlineData("p,a,b")]
    [InlineData("p,99999999999,1")]
    public void Other_words_are_no_plan(string word) => Assert.Null(BuildersFollyPlan.Read([word]));
}
