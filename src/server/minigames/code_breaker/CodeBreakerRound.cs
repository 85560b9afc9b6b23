using System.Numerics;
using System.Security.Cryptography;

namespace Tamsel.Server;

/// <summary>One player's try at a level of the code breaker. Only this object knows the secret code.</summary>
internal sealed class CodeBreakerRound
{
    /// <summary>Nobody puts an ingredient into the cauldron in less time.</summary>
    private const int ShortestDrop = 250;

    /// <summary>What is stored of a round.</summary>
    /// <param name="Start">The time stamp of the level's begin.</param>
    /// <param name="Prizes">Rounds that were stored by older versions have none.</param>
    internal sealed record State(int Index, long Start, CodeColor[] Secret, List<Try> Tries, List<AmountFacts>? Prizes = null);

    internal sealed record Try(int Milliseconds, CodeColor[] Colors);

    private readonly CodeBreakerLevelFacts _level;
    private readonly CodeColor[] _secret;
    private readonly Dictionary<CodeColor, int> _left;
    private readonly List<Try> _tries = [];
    private int _dropped;
    private CodeBreakerGuessRequest? _last;

    public CodeBreakerRound(int index, CodeBreakerLevelFacts level, long start)
    {
        (Index, Start, _level) = (index, start, level);
        var colors = ColorsOf(level);
        _left = colors.ToDictionary(static color => color, _ => level.StartingIngredientCount);
        if (!level.AllowRepeatColors)
            RandomNumberGenerator.Shuffle(colors.AsSpan());
        _secret = level.AllowRepeatColors ? RandomNumberGenerator.GetItems<CodeColor>(colors, level.CodeLength) : colors[..level.CodeLength];
    }

    /// <summary>Goes on with a round.</summary>
    public CodeBreakerRound(State state, CodeBreakerLevelFacts level, CodeBreakerFacts game)
    {
        (Index, Start, _level, _secret, Prizes) = (state.Index, state.Start, level, state.Secret, state.Prizes ?? []);
        _left = ColorsOf(level).ToDictionary(static color => color, _ => level.StartingIngredientCount);
        foreach (var (time, colors) in state.Tries)
            Guess(new CodeBreakerGuessRequest(time, [.. colors]), time, game);
    }

    private static CodeColor[] ColorsOf(CodeBreakerLevelFacts level) =>
        [.. Enum.GetValues<CodeColor>().Where(color => color != CodeColor.None && level.Colors.HasFlag(color))];

    public int Index { get; }

    /// <summary>The time stamp of the level's begin.</summary>
    public long Start { get; }

    public State Stored => new(Index, Start, _secret, _tries, Prizes);

    public bool IsOver { get; private set; }

    /// <summary>The answers to the last guess.</summary>
    public List<CasualGameCommand> Answers { get; private set; } = [];

    /// <summary>The points of a solved level; null before that.</summary>
    public int? Score { get; private set; }

    /// <summary>What the player has got for the solved level.</summary>
    public List<AmountFacts> Prizes { get; set; } = [];

    public int Stars => CodeBreakerRules.Stars(Score ?? 0, _level.OneStarScore, _level.TwoStarScore, _level.ThreeStarScore);

    /// <summary>Answers a guess. A client that has lost an answer repeats its guess, and gets the same answers.</summary>
    /// <param name="longest">The time since the level began. The player's own time stands still in pauses, so it is never longer.</param>
    /// <returns>True if the guess is new and was counted.</returns>
    public bool Guess(CodeBreakerGuessRequest request, double longest, CodeBreakerFacts game)
    {
        if (request.Milliseconds == _last?.Milliseconds && request.Colors.SequenceEqual(_last.Colors))
            return false;
        Answers = [];
        var guess = request.Colors;
        if (IsOver || !IsPossible(guess))
            return false;
        _last = request;
        _tries.Add(new Try(request.Milliseconds, [.. guess]));
        foreach (var color in guess.Where(static color => color != CodeColor.None))
        {
            _left[color]--;
            _dropped++;
        }
        var (correct, misplaced) = CodeBreakerRules.Compare(guess, _secret);
        Answers.Add(new CodeBreakerHintMessage(correct, misplaced));
        if (correct == _secret.Length)
        {
            long least = (long)_dropped * ShortestDrop;
            Win((int)Math.Clamp(request.Milliseconds, least, Math.Max((long)longest, least)) / 1000, game);
        }
        else if (_left.Any(stock => _secret.Count(color => color == stock.Key) > stock.Value))
        {
            IsOver = true;
            Answers.Add(new CodeBreakerLevelLoseMessage(new Code(_secret)));
        }
        return true;
    }

    /// <summary>Whether the player can have made this guess with what was left.</summary>
    private bool IsPossible(List<CodeColor> guess) => guess.Count == _secret.Length
        && guess.TrueForAll(color => color == CodeColor.None || BitOperations.IsPow2((int)color) && _left.ContainsKey(color))
        && guess.Exists(static color => color != CodeColor.None)
        && _left.All(stock => guess.Count(color => color == stock.Key) <= stock.Value);

    private void Win(int seconds, CodeBreakerFacts game)
    {
        IsOver = true;
        int ingredients = _left.Values.Sum() * _level.ScorePerIngredient;
        var tiers = (_level.TimerScoreThresholds ?? []).Select(static tier => (tier.Seconds, tier.PointsPerSecond));
        int time = CodeBreakerRules.TimeBonus(tiers, seconds);
        int last = Array.Exists(_secret, color => _left[color] == 0) ? game.LastIngredientBonus : 0;
        int first = _tries.Count == 1 ? game.FirstGuessBonus : 0;
        Score = ingredients + time + last + first;
        Answers.Add(new CodeBreakerLevelWinMessage(ingredients, time, last, first));
    }
}
