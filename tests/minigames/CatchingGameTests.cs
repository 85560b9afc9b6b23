/*
 * Starts small games and checks their rules on fish, coins, treasures and potion tubes. Start
 * gives the running game, Tap clicks at an object's place, and the tests compare the game's lists
 * and counters with what the rules allow.
 */
namespace Tamsel.Minigames.Tests;

/// <summary>The rules of the small games in which players catch or find things.</summary>
public class CatchingGameTests : SmallGameTest
{
    [Fact]
    public void The_fourth_fish_is_rare_and_no_fish_is_caught_twice()
    {
        var game = Start<CatchTheFish>("CatchTheFish");
        Until(() => game.AllFish[3].CanCatch);
        Assert.Equal([3], game.AllFish.Index().Where(static fish => fish.Item.IsRare).Select(static fish => fish.Index));
        Tap(game.AllFish[3].Transform);
        Assert.True(game.rareFishHit);
        int caught = game.fishCaught;
        // The fish stays in the list after the catch, so a second tap at its place must not raise
        // the count.
        Frames(40);
        Tap(game.AllFish[3].Transform);
        Assert.Equal(caught, game.fishCaught);
    }

    [Fact]
    public void One_of_the_last_coins_is_rare_and_lost_coins_count_once()
    {
        var game = Start<CoinCatch>("CoinCatch");
        // Exactly one of the 30 coins is rare, at index 21 to 29, so among the last nine.
        Assert.InRange(Assert.Single(game.CatchTargets.Index(), static coin => coin.Item.IsRare).Index, 21, 29);
        var coin = game.CatchTargets[0];
        game.KillTarget(coin);
        // The second call must change nothing: 30 coins become 29, not 28.
        game.KillTarget(coin);
        Assert.Equal((29, false), (game.CatchTargets.Count, coin.IsAlive));
    }

    [Fact]
    public void A_tap_finds_one_thing_and_only_near_the_lantern()
    {
        var game = Start<FindTheTreasure>("FindTheTreasure");
        int hidden = game.AllObjects.Count;
        Assert.InRange(hidden, 3, 5);
        foreach (var thing in game.AllObjects)
            thing.Position = game.DragTarget.Transform.Position + new Vector3(game.discoverDistanceMin * 2, 0, 0);
        Tap(game.DragTarget.Transform);
        Assert.Equal(hidden, game.AllObjects.Count);
        foreach (var thing in game.AllObjects)
            thing.Position = game.DragTarget.Transform.Position;
        // All things now lie at the lantern, but one tap may take only one: of 4 hidden, 3 remain.
        Tap(game.DragTarget.Transform);
        Assert.Equal(hidden - 1, game.AllObjects.Count);
    }

    [Fact]
    public void Every_tube_leads_to_a_bowl_of_its_own_and_no_bottle_begins_right()
    {
        var game = Start<PotionMixingController>("PotionMixing");
        // For each tile the four tracks must lead to four different tubes, so their sorted indices
        // are 0 to 3.
        for (int tile = 0; tile < 4; tile++)
            Assert.Equal([0, 1, 2, 3], game.tracks.Select(track => track.TubeIndices[tile]).Order());
        Assert.All(game.tracks, track => Assert.NotEqual(game.TopBottles[track.Top].ColorIndex, game.BottomBottles[track.Bottom].ColorIndex));
        // Wrong soup never fills a bowl.
        Frames(600);
        Assert.DoesNotContain(game.BottomBottles, static bowl => bowl.IsFull);
    }

    private void Tap(Transform thing)
    {
        Hand.PointAt(new Vector2(thing.Position.X, thing.Position.Y));
        Hand.Hold(MouseButton.Left);
        Frames(2);
        Hand.LetGo(MouseButton.Left);
        Frames(2);
    }
}
