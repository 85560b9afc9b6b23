/// <summary>A kind of prize, as the results list it.</summary>
public sealed class Match3Reward : IEquatable<Match3Reward>
{
    private const string LikesId = "2327";

    public Match3Reward(string rewardId)
    {
        // Null, empty and blank ids are refused, so RewardId is never null in the comparisons and
        // the hash below.
        if (string.IsNullOrWhiteSpace(rewardId))
            throw new ArgumentException("RewardIDs cannot be empty");
        RewardId = rewardId;
    }

    /// <summary>The definition of the item.</summary>
    public string RewardId { get; }
    public bool IsLikes => RewardId == LikesId;

    /// <summary>
    /// Only the id counts, case included. A null other yields a null id, which never matches.
    /// </summary>
    public bool Equals(Match3Reward? other) => other?.RewardId == RewardId;
    public override bool Equals(object? other) => Equals(other as Match3Reward);
    public override int GetHashCode() => RewardId.GetHashCode();
    public override string ToString() => $"Match3Reward_{RewardId}";
}
