namespace Tamsel.Engine;

/// <summary>Reads or changes the finished mix.</summary>
public interface IMixEffect
{
    /// <param name="samples">The samples of all channels in turn: left, right, left, right.</param>
    void Process(Span<float> samples, int channels);
}
