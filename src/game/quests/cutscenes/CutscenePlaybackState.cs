/// <summary>
/// Names the stages of a cutscene's playback and lets callers test one against a set. IsStopped
/// hands four of them to IsAny, which leaves Playing and Paused as the states that count as
/// running.
/// </summary>
public enum CutscenePlaybackState { Idle = 1, Playing = 2, Paused = 3, Skipped = 4, Cancelled = 5, Finished = 6 }

public static class CutscenePlaybackStateExtensions
{
    /// <summary>
    /// An empty list throws instead of giving false, so a forgotten argument can't pass for a
    /// mismatch.
    /// </summary>
    public static bool IsAny(this CutscenePlaybackState state, params CutscenePlaybackState[] states) =>
        states.Length > 0 ? states.Contains(state) : throw new ArgumentException("At least one value must be provided for the method IsAny");

    [NotYetUsed("The game uses IsAny.")]
    public static bool IsNotAny(this CutscenePlaybackState state, params CutscenePlaybackState[] states) =>
        states.Length > 0 ? !states.Contains(state) : throw new ArgumentException("At least one value must be provided for the method IsNotAny");

    /// <summary>True if a cutscene in this state can be played.</summary>
    public static bool IsStopped(this CutscenePlaybackState state) =>
        state.IsAny(CutscenePlaybackState.Skipped, CutscenePlaybackState.Cancelled, CutscenePlaybackState.Finished, CutscenePlaybackState.Idle);
}
