/*
 * Samples the load of the audio system at an authored interval, shows the newest sample in five
 * labels and keeps a limited history of samples. MUpdate drives it: when enough unscaled time has
 * passed, it turns AudioSystem.Usage into a StatsEntry, appends that to the history and hands it
 * to DrawStats. LogStatEntries, offered as a debug button, writes the same history to the log,
 * oldest entry first.
 */
using System.Globalization;
using Kx.Debug;

/// <summary>Shows developers what the sounds take.</summary>
public class TamselAudioStats : ManagedBehaviour
{
    private const int MostEntries = 240;

    public class StatsEntry
    {
        /// <summary>
        /// The running number of the sample, not a time in seconds. It goes on rising after old
        /// entries are dropped.
        /// </summary>
        public int index;
        public float dspUsage, eventUsage;

        /// <summary>In megabytes.</summary>
        public int memoryAlloc;
        public int realChannels, totalChannels;

        public string GetStats() => string.Create(CultureInfo.InvariantCulture,
            $"[Time: {index}]  [DSP: {dspUsage}]  [Events: {eventUsage}]  [Memory: {memoryAlloc}]  ")
            + $"[Real Channels: {realChannels}]  [Total Channels: {totalChannels}]";
    }

    [Authored] private Label _dspCPUText, _eventCPUText, _memoryText, _realChannelText, _totalChannelText;
    [Authored] private float _updateStatsTime = 0.5f;

    private readonly List<StatsEntry> _statsEntries = [];
    private float _elapsedWaitTime;
    private int _count;

    protected override void MStart()
    {
        base.MStart();
        this.AddDebugButtons();
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        this.RemoveDebugButtons();
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        _elapsedWaitTime += Clock.UnscaledDeltaTime;
        // Time also adds up while the audio system is not valid, so the first sample can follow as
        // soon as it is.
        if (!AudioSystem.IsValid || _elapsedWaitTime < _updateStatsTime)
            return;
        _elapsedWaitTime = 0;
        var usage = AudioSystem.Usage;
        // The shift divides by 1,048,576 and rounds down: 5,767,168 bytes, which are 5.5 MB, give
        // 5.
        var entry = new StatsEntry
        {
            index = _count++, dspUsage = usage.Mixing, eventUsage = usage.Events, memoryAlloc = (int)(usage.Bytes >> 20),
            realChannels = usage.Voices, totalChannels = usage.Instances,
        };
        // At most 240 entries stay, which is about two minutes at the default interval of 0.5
        // seconds.
        _statsEntries.Add(entry);
        if (_statsEntries.Count > MostEntries)
            _statsEntries.RemoveAt(0);
        DrawStats(entry);
    }

    public void DrawStats(StatsEntry entry)
    {
        _dspCPUText.Text = string.Create(CultureInfo.InvariantCulture, $"{entry.dspUsage:0.00} %");
        _eventCPUText.Text = string.Create(CultureInfo.InvariantCulture, $"{entry.eventUsage:0.00} %");
        _memoryText.Text = $"{entry.memoryAlloc} MB";
        _realChannelText.Text = $"{entry.realChannels}";
        _totalChannelText.Text = $"{entry.totalChannels}";
    }

    [DebugButton("Log Sound Stats", "Sound")]
    public void LogStatEntries()
    {
        foreach (var entry in _statsEntries)
            Dbg.LogError(entry.GetStats());
    }
}
