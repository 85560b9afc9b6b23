using System.Globalization;

/// <summary>Writes the player's best time in a game, for example on a poster.</summary>
public class BestTimeLabel : BehaviourBase
{
    [Authored] private Label _label;

    /// <summary>The variable with the time in milliseconds.</summary>
    [Authored] private CachedUserVar _time = new();

    /// <summary>The text, with {0} in place of the time.</summary>
    [Authored] private LocalizedText _words;

    /// <summary>Shown to players without a time.</summary>
    [Authored] private LocalizedText _noTime;

    private long _shown = -1;

    protected override void OnUpdate()
    {
        long time = UserManager.Me is null ? 0 : _time.Value;
        if (time == _shown)
            return;
        _shown = time;
        _label.Text = time <= 0 ? _noTime.ToString() : string.Format(CultureInfo.CurrentCulture, _words.ToString(), Write(time / 1000f));
    }

    /// <summary>Writes a time like "1:05.3".</summary>
    public static string Write(float seconds)
    {
        int tenths = (int)MathF.Round(seconds * 10);
        string point = CultureInfo.CurrentCulture.NumberFormat.NumberDecimalSeparator;
        return string.Create(CultureInfo.InvariantCulture, $"{tenths / 600}:{tenths / 10 % 60:00}{point}{tenths % 10}");
    }
}
