using System.Numerics;
using System.Security.Cryptography;

namespace Tamsel.Server;

/// <summary>One player's try at a level of the code breaker. Only this object knows the secret code.</summary>
internal sealed class CodeBreakerRound
{
    /// <summary>Nobody puts an ingredient into the cauldron in less time.</summary>
    private const int ShortestDrop = 250;

    private readonly CodeBreakerLevelFacts _level;
    private readonly CodeColor[] _secret;
    private readonly Dictionary<CodeColor, int> _left;
    private int _guesses, _dropped;
    private string _last = "";

    public CodeBreakerRound(int index, CodeBreakerLevelFacts level)
    {
        (Index, _level) = (index, level);
        CodeColor[] colors = [.. Enum.GetValues<CodeColor>().Where(color => color != CodeColor.None && level.Colors.HasFlag(color))];
        _left = colors.ToDictionary(static color => color, _ => level.StartingIngredientCount);
        if (!level.AllowRepeatColors)
            RandomNumberGenerator.Shuffle(colors.AsSpan());
        _secret = level.AllowRepeatColors ? RandomNumberGenerator.GetItems<CodeColor>(colors, level.CodeLength) : colors[..level.CodeLength];
    }

    public int Index { get; }

    public bool IsOver { get; private set; }

    /// <summary>The answers to the last guess.</summary>
    public List<string[]> Answers { get; private set; } = [];

    /// <summary>The points of a solved level; null before that.</summary>
    public int? Score { get; private set; }

    public int Stars => CodeBreakerRules.Stars(Score ?? 0, _level.OneStarScore, _level.TwoStarScore, _level.ThreeStarScore);

    /// <summary>Answers a guess. A client that has lost an answer repeats its guess, and gets the same answers.</summary>
    /// <param name="fields">The player's time in milliseconds, the number of colours, and the colours.</param>
    /// <param name="longest">The time since the level began. The player's own time stands still in pauses, so it is never longer.</param>
    /// <returns>True if the guess is new and was counted.</returns>
    public bool Guess(string[] fields, double longest, CodeBreakerFacts game)
    {
        string words = string.Join(' ', fields);
        if (words == _last)
            return false;
        Answers = [];
        if (IsOver || Read(fields) is not { } guess || !int.TryParse(fields[0], out int time))
            return false;
        _last = words;
        _guesses++;
        foreach (var color in guess.Where(static color => color != CodeColor.None))
        {
            _left[color]--;
            _dropped++;
        }
        var (correct, misplaced) = CodeBreakerRules.Compare(guess, _secret);
        Answers.Add(["hint", $"{correct}", $"{misplaced}"]);
        if (correct == _secret.Length)
            Win((int)Math.Clamp(time, (long)_dropped * ShortestDrop, Math.Max((long)longest, (long)_dropped * ShortestDrop)) / 1000, game);
        else if (_left.Any(stock => _secret.Count(color => color == stock.Key) > stock.Value))
        {
            IsOver = true;
            Answers.Add(["endLevelLose", $"{_secret.Length}", .. _secret.Select(static color => $"{(int)color}")]);
        }
        return true;
    }

    /// <returns>Null for a guess that the player can't have made.</returns>
    private CodeColor[]? Read(string[] fields)
    {
        if (fields.Length != _secret.Length + 2 || fields[1] != $"{_secret.Length}")
            return null;
        var guess = new CodeColor[_secret.Length];
        for (int i = 0; i < guess.Length; i++)
        {
            if (!int.TryParse(fields[i + 2], out int color) || color != 0 && (!BitOperations.IsPow2(color) || !_left.ContainsKey((CodeColor)color)))
                return null;
            guess[i] = (CodeColor)color;
        }
        bool isEmpty = Array.TrueForAll(guess, static color => color == CodeColor.None);
        return isEmpty || _left.Any(stock => guess.Count(color => color == stock.Key) > stock.Value) ? null : guess;
    }

    private void Win(int seconds, CodeBreakerFacts game)
    {
        IsOver = true;
        int ingredients = _left.Values.Sum() * _level.ScorePerIngredient;
        var tiers = (_level.TimerScoreThresholds ?? []).Select(static tier => (tier.Seconds, tier.PointsPerSecond));
        int time = CodeBreakerRules.TimeBonus(tiers, seconds);
        int last = Array.Exists(_secret, color => _left[color] == 0) ? game.LastIngredientBonus : 0;
        int first = _guesses == 1 ? game.FirstGuessBonus : 0;
        Score = ingredients + time + last + first;
        Answers.Add(["endLevelWin", $"{ingredients}", $"{time}", $"{last}", $"{first}"]);
    }
}
