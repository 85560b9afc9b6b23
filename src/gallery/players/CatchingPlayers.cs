/// <summary>Drags the basket to where the next shell comes down, or leaves it where it is.</summary>
public class CatchThrownItemsPlayer : QuickGamePlayer
{
    public override string Name => nameof(CatchThrownItems);

    public override void Play(QuickGamesBase game, bool wins)
    {
        var quay = (CatchThrownItems)game;
        if (!wins)
            return;
        var basket = quay.DragTarget.Transform;
        if (!IsPressed)
        {
            PressAt(basket);
            return;
        }
        var next = quay.allItems.Find(static item => item.state == CatchThrownItemsItem.EState.INAIR);
        if (next.Exists())
            PointAt(basket.SceneObject.Parent!.Transform.ToWorld(next.LandPoint));
    }
}

/// <summary>Holds the scissors wherever there is still wool.</summary>
public class ShearSheepPlayer : QuickGamePlayer
{
    public override string Name => nameof(ShearSheep);
    public override bool CanLose => false;

    public override void Play(QuickGamesBase game, bool wins)
    {
        if (((ShearSheep)game).Wools is [.., var next])
            PressAt(next);
    }
}

/// <summary>Scares the first crow that pecks, or lets them all eat.</summary>
public class ScareTheCrowsPlayer : QuickGamePlayer
{
    public override string Name => nameof(ScareTheCrows);

    public override void Play(QuickGamesBase game, bool wins)
    {
        var next = ((ScareTheCrows)game).allCrows.Find(static crow => crow.IsPecking);
        if (IsPressed)
            Hold();
        else if (wins && next.Exists())
            PressAt(next.Transform);
    }
}

/// <summary>Taps the shy worm, or one that is far from it.</summary>
public class WormsPlayer : QuickGamePlayer
{
    private const float Far = 200;

    public override string Name => nameof(Worms);

    public override void Play(QuickGamesBase game, bool wins)
    {
        var worms = ((Worms)game).allWorms;
        var shy = worms.Find(static worm => worm.IsTarget)!;
        var next = wins ? shy : worms.Find(worm => Vector3.Distance(worm.Transform.Position, shy.Transform.Position) > Far);
        if (IsPressed)
            Hold();
        else if (next.Exists())
            PressAt(next.Transform);
    }
}

/// <summary>Taps each fish as soon as it can be caught.</summary>
public class CatchTheFishPlayer : QuickGamePlayer
{
    public override string Name => nameof(CatchTheFish);

    public override void Play(QuickGamesBase game, bool wins)
    {
        var next = ((CatchTheFish)game).AllFish.FirstOrDefault(static fish => fish.CanCatch);
        if (IsPressed)
            Hold();
        else if (wins && next.Exists())
            PressAt(next.Transform);
    }
}

/// <summary>Brings the umbrella below the next coin, or into a corner.</summary>
public class CoinCatchPlayer : QuickGamePlayer
{
    private const float Rim = 100;

    public override string Name => nameof(CoinCatch);

    public override void Play(QuickGamesBase game, bool wins)
    {
        var square = (CoinCatch)game;
        var umbrella = square.Catcher;
        if (!IsPressed)
        {
            PressAt(umbrella.Transform);
            return;
        }
        var next = square.CatchTargets.Where(coin => !coin.IsCaught && coin.Place.Y > umbrella.Place.Y + Rim).MinBy(static coin => coin.Place.Y);
        if (next.Exists())
            PointAt(umbrella.SceneObject.Parent!.Transform.ToWorld(new Vector3(wins ? next.Place.X : -umbrella.maxX, umbrella.Place.Y, 0)));
    }
}

/// <summary>Keeps the pointer on the squirrel.</summary>
public class GatherDroppedItemsPlayer : QuickGamePlayer
{
    public override string Name => nameof(GatherDroppedItems);
    public override bool CanLose => false;

    public override void Play(QuickGamesBase game, bool wins) => PressAt(((GatherDroppedItems)game).ItemMaker.Transform);
}

/// <summary>Drags the lantern to the next thing and taps, or waits in the dark.</summary>
public class FindTheTreasurePlayer : QuickGamePlayer
{
    public override string Name => nameof(FindTheTreasure);

    public override void Play(QuickGamesBase game, bool wins)
    {
        var cellar = (FindTheTreasure)game;
        if (!wins || cellar.AllObjects.Count == 0)
            return;
        var (thing, mouse) = (cellar.AllObjects[^1], cellar.DragTarget.Transform);
        if (IsPressed && cellar.DistanceTo(thing) < cellar.discoverDistanceMin)
            Hold();
        else if (!IsPressed)
            PressAt(mouse);
        else
            PointAt(thing.Position);
    }
}

/// <summary>Swaps a bottle with the one that stands where it should, or lets the guests wait.</summary>
public class PotionMixingPlayer : QuickGamePlayer
{
    private PotionMixingBottleController? _second;

    public override string Name => "PotionMixing";

    public override void Play(QuickGamesBase game, bool wins)
    {
        var kitchen = (PotionMixingController)game;
        if (IsPressed || Clock.FrameCount % 10 != 0)
        {
            Hold();
            return;
        }
        if (!wins)
            return;
        if (_second.Exists())
        {
            PressAt(_second.Transform);
            _second = null;
            return;
        }
        var wrong = kitchen.tracks.Find(track => kitchen.TopBottles[track.Top].ColorIndex != kitchen.BottomBottles[track.Bottom].ColorIndex);
        if (wrong is null)
            return;
        int wanted = kitchen.BottomBottles[wrong.Bottom].ColorIndex;
        _second = kitchen.TopBottles.First(bottle => bottle.ColorIndex == wanted);
        PressAt(kitchen.TopBottles[wrong.Top].Transform);
    }
}
