/// <summary>Divides time into steps of a sixtieth of a second, for what moves by fixed amounts, such as things in small games.</summary>
public struct GameSteps
{
    /// <summary>How long a step lasts.</summary>
    public const float Seconds = 1 / 60f;

    /// <summary>After a long frame the game goes on a little later instead of jumping ahead.</summary>
    private const float MostSeconds = 0.1f;

    private float _left;

    /// <summary>Call this once a frame.</summary>
    public void AddFrame() => _left = MathF.Min(_left + Clock.DeltaTime, MostSeconds);

    /// <summary>True for every step that is due.</summary>
    public bool Next()
    {
        if (_left < Seconds)
            return false;
        _left -= Seconds;
        return true;
    }
}
