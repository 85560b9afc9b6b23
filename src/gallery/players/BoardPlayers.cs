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

    /// <summary>Moves the frame to a piece that isn't yet in its line, and swaps it one place further.</summary>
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
        var pieces = game.cellControllers.SelectMany(static row => row).Where(piece => piece.Type == key.Type).ToList();
        // The line that takes the fewest steps, and the first piece that has to move.
        var best = Lines(game).MinBy(line => Ways(pieces, line).Sum(static way => Math.Abs(way.X) + Math.Abs(way.Y)))!;
        int at = Ways(pieces, best).FindIndex(static way => way != (0, 0));
        if (at < 0)
            return;
        var (piece, way) = (pieces[at], Ways(pieces, best)[at]);
        bool isFlat = way.X != 0;
        if (cursor.GetSelectedIndices()[0] != cursor.GetSelectedIndices()[2] != isFlat)
        {
            _keys.Enqueue(Key.R);
            return;
        }
        int x = piece.X + (isFlat ? Math.Min(Math.Sign(way.X), 0) : 0), y = piece.Y + (isFlat ? 0 : Math.Min(Math.Sign(way.Y), 0));
        for (int i = Math.Abs(x - cursor.X); i > 0; i--)
            _keys.Enqueue(x > cursor.X ? Key.RightArrow : Key.LeftArrow);
        for (int i = Math.Abs(y - cursor.Y); i > 0; i--)
            _keys.Enqueue(y > cursor.Y ? Key.DownArrow : Key.UpArrow);
        _keys.Enqueue(Key.E);
    }

    private static IEnumerable<List<(int X, int Y)>> Lines(MatchThree game) =>
        from y in Enumerable.Range(0, game.numRows)
        from x in Enumerable.Range(0, game.numColumns - 2)
        from line in new List<(int X, int Y)>[] { [(x, y), (x + 1, y), (x + 2, y)], [(y, x), (y, x + 1), (y, x + 2)] }
        select line;

    /// <summary>How far each piece has to go, if they fill the line in the order of their places.</summary>
    private static List<(int X, int Y)> Ways(List<MatchThreeCellController> pieces, List<(int X, int Y)> line)
    {
        bool isFlat = line[0].Y == line[1].Y;
        var ordered = pieces.OrderBy(piece => isFlat ? piece.X : piece.Y).ToList();
        return [.. pieces.Select(piece => line[ordered.IndexOf(piece)] is var to ? (to.X - piece.X, to.Y - piece.Y) : default)];
    }
}
