using System.Diagnostics;
using System.Globalization;

namespace Tamsel.RandomPlayer.Tests;

/// <summary>
/// A player who does anything at any moment, while other players, the server and the network do the same. After each round the player closes
/// whatever is open, and then everything must work as at the beginning.
/// <para>Each test run plays a few fixed rounds. These variables of the environment make others, for <c>./test RandomPlayer</c>:</para>
/// <list type="bullet">
/// <item>RANDOM_PLAYER_ROUNDS: how many rounds each kind of player plays.</item>
/// <item>RANDOM_PLAYER_SEED: a number. Each one gives other rounds.</item>
/// <item>RANDOM_PLAYER_KIND: only this kind of player.</item>
/// <item>RANDOM_PLAYER_DEEDS: only these deeds, as a failed test reports them.</item>
/// <item>RANDOM_PLAYER_FPS: how many frames a second has. RANDOM_PLAYER_DELAY: how slow the network is, in milliseconds.</item>
/// <item>RANDOM_PLAYER_LOG: a file that tells what happens in each round.</item>
/// </list>
/// </summary>
public class RandomPlayerTests
{
    /// <summary>After so many rounds, the player starts the game anew.</summary>
    private const int RoundsPerGame = 20;
    private const int DeedsPerRound = 10;

    /// <summary>For how long a failed test looks for a shorter sequence that fails, too.</summary>
    private static readonly TimeSpan _timeToShorten = TimeSpan.FromMinutes(2);

    [Theory]
    [InlineData(PlayerKind.Newcomer)]
    [InlineData(PlayerKind.Midway)]
    [InlineData(PlayerKind.Rich)]
    public void Whatever_a_player_does_everything_works_afterwards(PlayerKind kind)
    {
        if (Setting("KIND") is { } wanted && !wanted.Contains($"{kind}", StringComparison.OrdinalIgnoreCase))
            return;
        if (Setting("DEEDS") is { } written)
        {
            var found = Play(kind, [written.Split(',', StringSplitOptions.TrimEntries)]);
            Assert.True(found.Faults.Count == 0, Describe(found));
            return;
        }
        int seed = Number("SEED", 1), rounds = Number("ROUNDS", 1);
        for (int first = 0; first < rounds; first += RoundsPerGame)
        {
            string[][] deeds = [.. Enumerable.Range(first, Math.Min(RoundsPerGame, rounds - first)).Select(round => Deeds(seed, round))];
            var result = Play(kind, deeds);
            if (result.Faults.Count == 0)
                continue;
            var shortest = Shorten(kind, result, [.. deeds.Take(result.Rounds).SelectMany(static round => round)]);
            // On a busy machine, the server may once be too late. Long runs by hand report that, too.
            Assert.True(shortest is null && Setting("ROUNDS") is null, Describe(shortest ?? result));
        }
    }

    internal static string? Setting(string name) => System.Environment.GetEnvironmentVariable("RANDOM_PLAYER_" + name);

    internal static int Number(string name, int usual) => int.Parse(Setting(name) ?? $"{usual}", CultureInfo.InvariantCulture);

    private static string[] Deeds(int seed, int round) =>
        [.. Enumerable.Range(0, DeedsPerRound).Select(deed => $"{(uint)(seed * 1_000_000L + round * 100 + deed)}")];

    private static Result Play(PlayerKind kind, string[][] rounds)
    {
        using var game = new RandomGame(kind);
        // New players have lost their buttons most easily.
        bool triesButtons = kind == PlayerKind.Newcomer || Setting("ROUNDS") is not null || Setting("DEEDS") is not null;
        for (int round = 0; round < rounds.Length; round++)
        {
            List<string> faults;
            try
            {
                faults = game.PlayRound(rounds[round], triesButtons && round == rounds.Length - 1);
            }
            catch (Exception problem)
            {
                // It counts only if it comes again, like all other faults.
                faults = [$"{problem.GetType().Name}: {problem}"];
            }
            if (faults.Count > 0)
                return new(kind, rounds[round], faults, game.Story, round + 1);
        }
        return new(kind, [], [], "", rounds.Length);
    }

    /// <summary>Leaves out deeds as long as the rest still fails in the same way.</summary>
    /// <param name="all">What was done since the start of the game. The last round alone may not be enough to fail.</param>
    /// <returns>Null if nothing fails when it is played again.</returns>
    private static Result? Shorten(PlayerKind kind, Result result, string[] all)
    {
        long start = Stopwatch.GetTimestamp();
        string fault = RandomGame.KindOf(result.Faults[0]);
        if (!Fails(result.Deeds) && !Fails(all))
            return null;
        for (int size = Math.Max(1, result.Deeds.Length / 2); size > 0; size /= 2)
        {
            for (int at = 0; at + size <= result.Deeds.Length && result.Deeds.Length > size;)
            {
                if (Stopwatch.GetElapsedTime(start) > _timeToShorten)
                    return result;
                if (!Fails([.. result.Deeds[..at], .. result.Deeds[(at + size)..]]))
                    at += size;
            }
        }
        return result;

        bool Fails(string[] deeds)
        {
            var again = Play(kind, [deeds]);
            if (!again.Faults.Exists(found => RandomGame.KindOf(found) == fault))
                return false;
            result = again;
            return true;
        }
    }

    private static string Describe(Result result) =>
        $"{string.Join('\n', result.Faults)}\nTo see it again: RANDOM_PLAYER_KIND={result.Kind} RANDOM_PLAYER_DEEDS={string.Join(',', result.Deeds)}"
            + $"\nWhat the player did:{result.Story}";

    /// <param name="Deeds">What was done in the round that failed.</param>
    /// <param name="Rounds">How many rounds were played.</param>
    private sealed record Result(PlayerKind Kind, string[] Deeds, List<string> Faults, string Story, int Rounds);
}
