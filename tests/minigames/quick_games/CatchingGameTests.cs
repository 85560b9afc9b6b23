/*
 * Tests the small games of catching, finding and hitting things, mostly by real input through
 * Hand, followed by enough frames for the game to notice. Things are placed or chosen at random,
 * so the tests look for the one they need, such as the shy worm or a pecking crow, and check
 * ranges where the exact number varies. Tap is the shared way to click on something; it aims at
 * the position of the thing at that moment.
 */
namespace Tamsel.QuickGames.Tests;

/// <summary>The rules of the small games in which players catch or find things.</summary>
public class CatchingGameTests : SmallGameTest
{
    [Fact]
    public void The_fourth_fish_is_rare_and_no_fish_is_caught_twice()
    {
        var game = Start<CatchTheFish>("CatchTheFish");
        Until(() => game.AllFish[3].CanCatch);
        // Indices start at 0, so 3 is the fourth fish. The comparison also proves that no other
        // fish is rare.
        Assert.Equal([3], game.AllFish.Index().Where(static fish => fish.Item.IsRare).Select(static fish => fish.Index));
        Tap(game.AllFish[3].Transform);
        Assert.True(game.rareFishHit);
        int caught = game.fishCaught;
        Frames(40);
        Tap(game.AllFish[3].Transform);
        Assert.Equal(caught, game.fishCaught);
    }

    [Fact]
    public void One_of_the_last_coins_is_rare_and_lost_coins_count_once()
    {
        var game = Start<CoinCatch>("CoinCatch");
        // There are 30 coins, so the rare one is among the last nine. The first coin, which is
        // lost below, is therefore an ordinary one.
        Assert.InRange(Assert.Single(game.CatchTargets.Index(), static coin => coin.Item.IsRare).Index, 21, 29);
        var coin = game.CatchTargets[0];
        game.KillTarget(coin);
        // A coin can be reported as lost more than once. The second call must change nothing: 30 -
        // 1 = 29 remain, in the list and on the label.
        game.KillTarget(coin);
        Assert.Equal((29, false), (game.CatchTargets.Count, coin.IsAlive));
        Assert.Equal("Still to come: 29", game.SceneObject.FindBelow("Rest")!.Get<Label>()!.Text);
    }

    [Fact]
    public void Whoever_leaves_the_crows_early_keeps_a_plant_for_each_that_was_scared()
    {
        var game = Start<ScareTheCrows>("ScareTheCrows");
        // One tap may scare several crows, so the reward is compared with the number that flee and
        // not with 1.
        Tap(game.allCrows.Find(static crow => crow.IsPecking)!.Transform);
        int scared = game.allCrows.Count(static crow => crow.state == ScareTheCrows.Crow.EState.FLEEING);
        Assert.InRange(scared, 1, game.allCrops.Count - 1);
        game.Close();
        Assert.Equal(scared, game.GameReward.embers);
    }

    [Fact]
    public void A_tap_finds_one_thing_and_only_near_the_lantern()
    {
        var game = Start<FindTheTreasure>("FindTheTreasure");
        int hidden = game.AllObjects.Count;
        Assert.InRange(hidden, 3, 5);
        // At twice the distance nothing may be found. Afterwards all things lie exactly under the
        // lantern, and still one tap takes only one of them.
        foreach (var thing in game.AllObjects)
            thing.Position = game.DragTarget.Transform.Position + new Vector3(game.discoverDistanceMin * 2, 0, 0);
        Tap(game.DragTarget.Transform);
        Assert.Equal(hidden, game.AllObjects.Count);
        foreach (var thing in game.AllObjects)
            thing.Position = game.DragTarget.Transform.Position;
        Tap(game.DragTarget.Transform);
        Assert.Equal(hidden - 1, game.AllObjects.Count);
    }

    [Fact]
    public void A_basket_that_is_dragged_by_its_rim_swings_and_comes_to_rest_upright()
    {
        var basket = Start<CatchThrownItems>("CatchThrownItems").DragTarget.Transform;
        float start = basket.Position.X, most = 0;
        // The basket is held away from its middle, which makes it swing. It must keep this offset
        // and move by the same 200 as the pointer, without jumping to put its middle there.
        var rim = basket.ToWorld(new Vector3(100, 80, 0));
        Hand.PointAt(new Vector2(rim.X, rim.Y));
        Hand.Hold(MouseButton.Left);
        Frames(2);
        Hand.PointAt(new Vector2(rim.X - 200, rim.Y));
        for (int i = 0; i < 30; i++)
        {
            Frames(1);
            // The swing changes sides, so the largest size in either direction is kept over 30
            // frames. The limits below demand a visible swing, but no tumbling.
            most = MathF.Max(most, MathF.Abs(Maths.DeltaAngle(0, basket.LocalAngles.Z)));
        }
        Hand.LetGo(MouseButton.Left);
        Run(2);
        Assert.InRange(most, 2, 30);
        Assert.Equal(0, Maths.DeltaAngle(0, basket.LocalAngles.Z), 1f);
        Assert.Equal(start - 200, basket.Position.X, 3f);
    }

    [Fact]
    public void Every_tube_leads_to_a_bowl_of_its_own_and_no_bottle_begins_right()
    {
        var game = Start<PotionMixingController>("PotionMixing");
        // At each tile, the four tracks must use the tubes 0 to 3 once each. If two shared a tube,
        // they would end in the same bowl.
        for (int tile = 0; tile < 4; tile++)
            Assert.Equal([0, 1, 2, 3], game.tracks.Select(track => track.TubeIndices[tile]).Order());
        Assert.All(game.tracks, track => Assert.NotEqual(game.TopBottles[track.Top].ColorIndex, game.BottomBottles[track.Bottom].ColorIndex));
        // Wrong soup never fills a bowl.
        Frames(600);
        Assert.DoesNotContain(game.BottomBottles, static bowl => bowl.IsFull);
    }

    [Fact]
    public void Keys_stand_in_for_the_mouse()
    {
        var game = Start<Worms>("Worms");
        var shy = game.allWorms.Find(static worm => worm.IsTarget)!.Transform;
        List<Key> held = [];
        // The worm may move, so the way to it is worked out anew in each round. A distance of up
        // to 9 counts as reached: a way of (20, -4) holds only D.
        Until(() =>
        {
            var way = new Vector2(shy.Position.X, shy.Position.Y) - Mouse.Position;
            Key[] wanted = [.. way.X > 9 ? [Key.D] : way.X < -9 ? [Key.A] : Array.Empty<Key>(),
                .. way.Y > 9 ? [Key.W] : way.Y < -9 ? [Key.S] : Array.Empty<Key>()];
            // Like a player, lets go before turning back.
            held.ForEach(Hand.LetGo);
            // When the wanted keys change, one round passes with none held before the new ones are
            // pressed. On arrival the list is empty too, so no key stays down.
            held = [.. held.Count > 0 && !held.SequenceEqual(wanted) ? [] : wanted];
            held.ForEach(Hand.Hold);
            return wanted.Length == 0;
        }, 30, "the pointer on the worm");
        Hand.Hold(Key.E);
        Until(() => game.QuickGamesState == QuickGamesBase.EQuickGamesState.RESULTS);
        Assert.Equal(QuickGamesBase.EQuickGamesResults.WIN, game.QuickGamesResults);
    }

    /// <summary>
    /// The pale look gives the worm away, so it must be nearly opaque after 0.1 seconds and mostly
    /// faded after 0.9.
    /// </summary>
    [Fact]
    public void The_shy_worm_turns_pale_only_after_a_while()
    {
        var shy = Start<Worms>("Worms").allWorms.Find(static worm => worm.IsTarget)!.Get<Picture>()!;
        Run(0.1f);
        Assert.InRange(shy.Color.A, 0.85f, 1);
        Run(0.8f);
        Assert.InRange(shy.Color.A, 0.25f, 0.45f);
    }

    private void Tap(Transform thing)
    {
        Hand.PointAt(new Vector2(thing.Position.X, thing.Position.Y));
        Hand.Hold(MouseButton.Left);
        // Press and release need frames of their own, or the game might see neither.
        Frames(2);
        Hand.LetGo(MouseButton.Left);
        Frames(2);
    }

    [Fact]
    public void Nobody_wins_against_the_moles_by_tapping_all_holes_in_turn()
    {
        var moles = Start<WhackAMole>("WhackAMole");
        Key[] arrows = [Key.UpArrow, Key.RightArrow, Key.DownArrow, Key.LeftArrow];
        // One hole takes 0.15 seconds, so a round through all four takes 0.6. That is fast enough
        // to hit moles by chance, but the blind taps must still lose the game.
        for (int i = 0; moles.QuickGamesState == QuickGamesBase.EQuickGamesState.PLAYING; i++)
        {
            Hand.Hold(arrows[i % 4]);
            Run(0.1f);
            Hand.LetGo(arrows[i % 4]);
            Run(0.05f);
        }
        Assert.Equal(QuickGamesBase.EQuickGamesResults.LOSE, moles.QuickGamesResults);
    }

    [Fact]
    public void Players_with_a_gamepad_are_told_how_to_move_the_lamp()
    {
        var game = Start<CatchObject>("CatchObject");
        float x = game.catcher.LocalPosition.X;
        // Left twice and right once, so the steps don't cancel out and the lamp ends beside its
        // start.
        foreach (var way in new[] { PadButton.Left, PadButton.Left, PadButton.Right })
        {
            Hand.Hold(way);
            Frames(2);
            Hand.LetGo(way);
            Frames(2);
        }
        Assert.NotEqual(x, game.catcher.LocalPosition.X);
        Assert.Equal("Direction buttons", game.Controls);
    }

    [Fact]
    public void The_stick_moves_the_pelican_and_the_paw()
    {
        var nest = Start<EggProtector>("EggProtector");
        float x = nest.player.AnchoredPosition.X;
        Hand.Push(PadAxis.LeftX, -1);
        Run(0.2f);
        Assert.True(nest.player.AnchoredPosition.X < x);
        Restart();
        var table = Start<PongPongController>("PongPong");
        Hand.Push(PadAxis.LeftY, 1);
        Run(0.2f);
        Assert.True(table.playerPaddle.Place.AnchoredPosition.Y > 0);
    }

    [Fact]
    public void The_last_coconuts_come_down_after_a_loss()
    {
        // The loss must come while coconuts are still in the air, which the first check on the
        // enemies makes sure of. They then have 3 seconds to come down and disappear.
        var game = Start<EggProtector>("EggProtector");
        // In its corner, the pelican catches too little.
        Hand.Hold(Key.LeftArrow);
        Until(() => game.QuickGamesState == QuickGamesBase.EQuickGamesState.RESULTS, 60);
        Assert.NotEmpty(game.enemies);
        Run(3);
        Assert.Empty(game.enemies);
    }

    [Theory]
    [InlineData("PotionMixing", typeof(PotionMixingBall))]
    [InlineData("CatchThrownItems", typeof(CatchThrownItemsItem))]
    [InlineData("CoinCatch", typeof(CatchTargetController))]
    [InlineData("CatchTheFish", typeof(CatchTheFish.Fish))]
    public void What_flies_does_not_stop_in_the_air_when_the_game_ends(string bundle, Type thing)
    {
        var game = Start<QuickGamesBase>(bundle);
        // Keeps the results open much longer than the measurement takes, so that the things aren't
        // cleared away with the game.
        game.timeForResults = 10;
        Run(2.5f);
        game.Close();
        // Takes only active things of exactly this type, each with its position at the time of the
        // call.
        Dictionary<Transform, Vector3> Places() => game.SceneObject.GetAllInChildren<BehaviourBase>()
            .Where(one => one.GetType() == thing && one.SceneObject.Active)
            .ToDictionary(static one => one.Transform, static one => one.Transform.Position);
        var before = Places();
        Run(0.1f);
        Assert.NotEmpty(before);
        // Only things that were there before can count as moved; new ones are passed over. One
        // that has moved by more than 0.01 is enough, since others may already have landed.
        Assert.Contains(Places(), one => before.TryGetValue(one.Key, out var place) && Vector3.Distance(place, one.Value) > 0.01f);
    }
}
