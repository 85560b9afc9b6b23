/// <summary>Digs where it doesn't steam, and takes what is there.</summary>
public class DiggingPlayer : QuickGamePlayer
{
    public override string Name => nameof(Digging);

    public override void Play(QuickGamesBase game, bool wins)
    {
        if (Clock.FrameCount % 4 != 0)
            return;
        var next = game.SceneObject.GetAllInChildren<DiggingCellController>()
            .Find(cell => wins ? cell.IsOpenable && !cell.IsOpen : cell.IsBomb && !cell.IsExposed);
        if (next.Exists())
            Hand.Press(next.ButtonObject);
    }
}

/// <summary>Turns over two cards that belong together.</summary>
public class FindMatchPlayer : QuickGamePlayer
{
    public override string Name => nameof(FindMatch);
    public override bool CanLose => false;

    public override void Play(QuickGamesBase game, bool wins)
    {
        var down = game.SceneObject.GetAllInChildren<FindMatchObject>().FindAll(static card => !card.IsFaceUp);
        // While cards still turn, the visitor can't tell which of them belong together.
        if (down.Exists(static card => !card.CanBeTurned))
            return;
        var hidden = down.OrderBy(static card => card.matchObjectIndex).ToList();
        // With one card of a pair turned, the number of the others is odd. The single one is the second card.
        var next = hidden.GroupBy(static card => card.matchObjectIndex).OrderBy(static pair => pair.Count()).FirstOrDefault()?.First();
        if (Clock.FrameCount % 3 == 0 && next.Exists())
            Hand.Press(next.SceneObject);
    }
}

/// <summary>Begins with a picture, collects the salt, and turns over the second picture. Or begins with an ember.</summary>
public class RememberTheEmbersPlayer : QuickGamePlayer
{
    public override string Name => "RememberTheEmbers";

    public override void Play(QuickGamesBase game, bool wins)
    {
        var cards = game.SceneObject.GetAllInChildren<QGE_RememberTheEmbersObject>();
        if (cards.Exists(static card => !card.IsFaceUp && !card.CanBeTurned))
            return;
        int turned = cards.Count(static card => !card.CanBeTurned);
        var wanted = !wins ? QGE_RememberTheEmbersObject.EMatchObjectType.EMBER
            : turned == 1 ? QGE_RememberTheEmbersObject.EMatchObjectType.INGREDIENT : QGE_RememberTheEmbersObject.EMatchObjectType.MATCH2;
        var next = cards.Find(card => card.MatchObjectType == wanted && card.CanBeTurned);
        if (Clock.FrameCount % 10 == 0 && next.Exists())
            Hand.Press(next.SceneObject);
    }
}

public class ShellGamePlayer : QuickGamePlayer
{
    public override string Name => "ShellGame";

    public override void Play(QuickGamesBase game, bool wins) =>
        Hand.Press(game.SceneObject.GetAllInChildren<QGE_ShellGameObject>().Find(shell => shell.HasBall == wins)!.SceneObject);
}

/// <summary>Brings the pieces of the next key together, one step at a time.</summary>
public class MatchThreePlayer : QuickGamePlayer
{
    public override string Name => nameof(MatchThree);
    public override bool CanLose => false;

    private readonly Queue<Key> _keys = [];

    public override void Play(QuickGamesBase game, bool wins)
    {
        if (Clock.FrameCount % 12 != 0)
        {
            Hold();
            return;
        }
        if (_keys.Count == 0)
            Plan((MatchThree)game);
        if (_keys.TryDequeue(out var key))
            Hold(key);
    }

    /// <summary>Moves the frame to a swap that brings the pieces nearer to a line, and swaps them.</summary>
    private void Plan(MatchThree game)
    {
        var cursor = game.SceneObject.GetInChildren<MatchThreeCursorController>(inactive: true)!;
        if (!game.useKeyboardControls)
        {
            _keys.Enqueue(Key.R);
            return;
        }
        var key = game.keyControllers.FindLast(static key => key.KeyState == MatchThreeCellController.EKeyState.LOCKED_NEXT_TARGET);
        if (!key.Exists())
            return;
        var board = game.cellControllers.SelectMany(static row => row).ToList();
        var pieces = board.FindAll(piece => piece.Type == key.Type);
        // Two pieces of the key must not swap with each other: that changes nothing.
        var swap = (
            from piece in pieces
            from other in board.Except(pieces)
            where Math.Abs(other.X - piece.X) + Math.Abs(other.Y - piece.Y) == 1
            select (From: piece, To: other)).MinBy(swap => StepsToLine(game, [.. pieces.Except([swap.From]), swap.To]));
        bool isFlat = swap.From.Y == swap.To.Y;
        if (cursor.GetSelectedIndices()[0] != cursor.GetSelectedIndices()[2] != isFlat)
        {
            _keys.Enqueue(Key.R);
            return;
        }
        int x = Math.Min(swap.From.X, swap.To.X), y = Math.Min(swap.From.Y, swap.To.Y);
        for (int i = Math.Abs(x - cursor.X); i > 0; i--)
            _keys.Enqueue(x > cursor.X ? Key.RightArrow : Key.LeftArrow);
        for (int i = Math.Abs(y - cursor.Y); i > 0; i--)
            _keys.Enqueue(y > cursor.Y ? Key.DownArrow : Key.UpArrow);
        _keys.Enqueue(Key.E);
    }

    /// <summary>How far the pieces have to go to the nearest line, if they fill it in the order of their places.</summary>
    private static int StepsToLine(MatchThree game, List<MatchThreeCellController> pieces) => (
        from isFlat in new[] { true, false }
        let ordered = pieces.OrderBy(piece => isFlat ? piece.X : piece.Y).ToList()
        from x in Enumerable.Range(0, game.numColumns - (isFlat ? 2 : 0))
        from y in Enumerable.Range(0, game.numRows - (isFlat ? 0 : 2))
        select Enumerable.Range(0, 3).Sum(i =>
            Math.Abs(ordered[i].X - x - (isFlat ? i : 0)) + Math.Abs(ordered[i].Y - y - (isFlat ? 0 : i)))).Min();
}
