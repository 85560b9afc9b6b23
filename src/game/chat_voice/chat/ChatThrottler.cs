/// <summary>Limits how many messages the player can send in a short time.</summary>
public class ChatThrottler(int chatSampleSize, float maxChatsPerSecond)
{
    private readonly int _chatSampleSize = Math.Max(chatSampleSize, 2);
    private readonly float _maxChatsPerSecond = maxChatsPerSecond;
    private readonly List<double> _chatTimes = [];

    /// <summary>Whether the player may send a message now. Each call counts, even if the answer is no.</summary>
    public bool RequestChatPermission()
    {
        _chatTimes.Add(Clock.RealTime);
        if (_chatTimes.Count < _chatSampleSize)
            return true;
        _chatTimes.RemoveRange(0, _chatTimes.Count - _chatSampleSize);
        return _chatTimes.Count / (_chatTimes[^1] - _chatTimes[0]) <= _maxChatsPerSecond;
    }
}
