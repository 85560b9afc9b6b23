/// <summary>
/// Keeps a duration as a number, a unit and a mode, and stores it as two short texts. BeforeWrite
/// builds the texts from the runtime fields and AfterRead parses them back, so a change to the
/// fields reaches the texts only through BeforeWrite. Length uses the number and unit alone and
/// ignores the mode.
/// </summary>
public enum ChartDurationType { Month = 0, Week = 1, Day = 2, Hour = 3, Minute = 4, Second = 5 }

public enum ChartDurationMode { Always = 0, Timed = 1, None = 2 }

/// <summary>A duration, stored as a short text: "90m" is ninety minutes, "2M" is two months.</summary>
[Authored]
public class ChartDuration : IFieldHooks
{
    /// <summary>
    /// Each letter's index is the number of its ChartDurationType, so both must keep the same
    /// order. Case matters: M is months, m is minutes.
    /// </summary>
    private const string Tokens = "MWDhms";
    private const string OneHour = "1h";

    [Runtime, ChartInt] public int _durationValue = 1;
    [Runtime, ChartEnum] public ChartDurationType _durationType = ChartDurationType.Hour;
    [Runtime, ChartEnum] public ChartDurationMode _durationMode = ChartDurationMode.Always;

    [Authored] private string _serializedDuration = OneHour;
    [Authored] private string _serializedMode = nameof(ChartDurationMode.Always);

    /// <summary>How long it is, with months of thirty days.</summary>
    public TimeSpan Length => _durationValue * _durationType switch
    {
        ChartDurationType.Month => TimeSpan.FromDays(30),
        ChartDurationType.Week => TimeSpan.FromDays(7),
        ChartDurationType.Day => TimeSpan.FromDays(1),
        ChartDurationType.Hour => TimeSpan.FromHours(1),
        ChartDurationType.Minute => TimeSpan.FromMinutes(1),
        _ => TimeSpan.FromSeconds(1),
    };

    public void BeforeWrite()
    {
        _serializedDuration = $"{_durationValue}{Tokens[(int)_durationType]}";
        _serializedMode = _durationMode.ToString();
    }

    public void AfterRead()
    {
        // An unknown mode leaves _durationMode as it was.
        if (Enum.TryParse(_serializedMode, out ChartDurationMode mode))
            _durationMode = mode;
        // For "90m" digits is 2 and type is 4, which is Minute. Text without a leading digit,
        // without a known unit or with a number too large for an int ends in the reset below.
        int digits = _serializedDuration.AsSpan().IndexOfAnyExceptInRange('0', '9');
        int type = digits > 0 ? Tokens.IndexOf(_serializedDuration[digits]) : -1;
        if (type >= 0 && int.TryParse(_serializedDuration.AsSpan(0, digits), out int value))
        {
            (_durationValue, _durationType) = (value, (ChartDurationType)type);
            return;
        }
        Dbg.LogError($"Error reading serialized duration with value {_serializedDuration}, resetting to default!");
        (_durationValue, _durationType, _serializedDuration) = (1, ChartDurationType.Hour, OneHour);
    }
}
