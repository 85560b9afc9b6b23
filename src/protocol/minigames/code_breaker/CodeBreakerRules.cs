/// <summary>The rules of the code breaker that the server and the client share.</summary>
public static class CodeBreakerRules
{
    /// <summary>In the variable with the best scores of all levels, this place holds their sum. The levels have the places from 0.</summary>
    public const int PlaceOfTotal = 999;

    /// <summary>Compares a guess with a secret code of the same length.</summary>
    /// <returns>How many colours are in their place, and how many others the secret has elsewhere.</returns>
    public static (int Correct, int Misplaced) Compare(IReadOnlyList<CodeColor> guess, IReadOnlyList<CodeColor> secret)
    {
        int correct = 0, common = 0;
        for (int i = 0; i < secret.Count; i++)
        {
            if (guess[i] == secret[i])
                correct++;
        }
        foreach (var color in secret.Distinct())
            common += Math.Min(guess.Count(other => other == color), secret.Count(other => other == color));
        return (correct, common - correct);
    }

    /// <summary>Points for a quick solution. Each second below a limit is paid once, by the first tier that it belongs to.</summary>
    public static int TimeBonus(IEnumerable<(int Seconds, int PointsPerSecond)> tiers, int secondsToComplete)
    {
        int bonus = 0, paid = 0;
        foreach (var (seconds, points) in tiers)
        {
            if (secondsToComplete >= seconds)
                continue;
            int remaining = seconds - secondsToComplete;
            bonus += points * (remaining - paid);
            paid = remaining;
        }
        return bonus;
    }

    public static int Stars(long score, int one, int two, int three) => (score >= one ? 1 : 0) + (score >= two ? 1 : 0) + (score >= three ? 1 : 0);
}
