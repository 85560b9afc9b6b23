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
