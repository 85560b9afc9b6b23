namespace Tamsel.Minigames.Tests;

/// <summary>The water of the warm terraces on Ember Coast.</summary>
public class TerraceTests : GameTest
{
    /// <summary>After a wrong way, a frog appears for some seconds. Impatient players click the spring again meanwhile.</summary>
    [Fact]
    public void Gates_wait_until_the_water_of_a_wrong_way_has_run_off()
    {
        StartGame();
        Scenes.Load("embercoast");
        Until(static () => Objects.First<TerraceTreasurePuzzle>().OrNull() is { managedStarted: true });
        var puzzle = Objects.First<TerraceTreasurePuzzle>()!;
        puzzle.onStart = new WiredEvent();
        puzzle.StartGame();
        Open(2, 5, 9, 12);
        Run(1);
        puzzle.Click(puzzle.startBlock);
        Open(1, 3);
        Run(puzzle.waitTime);
        // Water from gates further down would lead nowhere.
        Assert.Equal([1, 2], Enumerable.Range(1, 12).Where(IsLit));

        // The treasure stays, although a wrong way ended just before.
        puzzle.onTreasure = new WiredEvent();
        Open(2, 5, 9, 12);
        Run(1);
        puzzle.Click(puzzle.startBlock);
        Open(1, 3, 7, 11);
        Run(puzzle.waitTime);
        Assert.True(puzzle.treasureWater[0].Active);
        // The usual water flows on from all pools without gold.
        Assert.Equal([2, 4, 5, 7], Enumerable.Range(0, 8).Where(pool => puzzle.usualFalls[pool].Transform.LocalScale == Vector3.One));

        bool IsLit(int gate) => puzzle.blocks[gate].Get<Collider>() is { Enabled: true };

        void Open(params int[] gates)
        {
            foreach (int gate in gates.Where(IsLit))
                puzzle.Click(puzzle.blocks[gate]);
        }
    }
}
