namespace Tamsel.Engine;

public enum SoundBankState { Unloading, Unloaded, Loading, Loaded, Error }

/// <summary>A file with sound events and their sounds. The events can be played while the bank is loaded.</summary>
public sealed partial class SoundBank
{
    private volatile int _state = (int)SoundBankState.Loading;
    private volatile bool _isRead;
    private string? _error;
    private (List<SoundEventData> Events, Dictionary<string, SoundClip> Clips) _content;

    internal List<SoundEvent> Events { get; } = [];

    public bool IsValid => State is SoundBankState.Loading or SoundBankState.Loaded;
    public SoundBankState State => (SoundBankState)_state;

    /// <summary>The memory that the bank's sounds take.</summary>
    internal long Bytes { get; private set; }

    /// <summary>Starts to read a bank in the background. The events are available when <see cref="State"/> is Loaded.</summary>
    internal static SoundBank Load(Func<byte[]> read)
    {
        var bank = new SoundBank();
        if (GameLoop.Options.Headless)
            bank.Read(read);
        else
            Task.Run(() => bank.Read(read));
        return bank;
    }

    private void Read(Func<byte[]> read)
    {
        try
        {
            _content = Decode(read());
        }
        catch (Exception exception)
        {
            // Whatever it is, the bank must not stay in the state Loading: sounds and other banks would wait for it for good.
            _error = exception.Message;
        }
        _isRead = true;
    }

    /// <summary>Makes the events available once the background thread has read them. Called on the main thread.</summary>
    internal void FinishLoading()
    {
        if (!_isRead || State != SoundBankState.Loading)
            return;
        if (_error is not null)
        {
            _state = (int)SoundBankState.Error;
            Log.Error($"A sound bank is damaged and was left out: {_error}");
            return;
        }
        foreach (var data in _content.Events)
        {
            SoundClip[] clips = [.. data.Sounds.Select(name => _content.Clips.GetValueOrDefault(name)).OfType<SoundClip>()];
            if (clips.Length == 0)
                Log.Error($"The sound event {data.Path} has no sound in its bank.");
            else
                Events.Add(new SoundEvent(this, data, clips, AudioSystem.GroupFor(data.Group)));
        }
        Bytes = _content.Clips.Values.Sum(static clip => clip.Samples.LongLength * sizeof(short));
        _content = default;
        _state = (int)SoundBankState.Loaded;
    }

    public void Unload()
    {
        if (State is SoundBankState.Unloaded)
            return;
        AudioSystem.End(instance => Events.Contains(instance.Event));
        _state = (int)SoundBankState.Unloaded;
        AudioSystem.Remove(this);
        Events.Clear();
    }
}
