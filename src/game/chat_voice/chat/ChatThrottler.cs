/// <summary>Keeps the player from saying too much at once.</summary>
public class ChatThrottler(int chatSampleSize, float maxChatsPerSecond)
{
    private readonly int _chatSampleSize = Math.Max(chatSampleSize, 2);
    private readonly float _maxChatsPerSecond = maxChatsPerSecond;
    private readonly List<double> _chatTimes = [];

    /// <summary>Every attempt counts, also a refused one.</summary>
    public bool RequestChatPermission()
    {
        _chatTimes.Add(Clock.RealTime);
        if (_chatTimes.Count < _chatSampleSize)
            return true;
        _chatTimes.RemoveRange(0, _chatTimes.Count - _chatSampleSize);
        return _chatTimes.Count / (_chatTimes[^1] - _chatTimes[0]) <= _maxChatsPerSecond;
    }
}
