/// <summary>A strip of pictures, one for each lock pick. They fade one after another as the picks break.</summary>
[NotYetUsed("The frame of the game shows the number of picks instead.")]
public class LockPickingUIController : BehaviourBase
{
    private const float FadeSeconds = 0.5f;

    public List<Picture> pickImages = [];

    /// <summary>The picks that have broken, and all that the player had at the start.</summary>
    [Runtime] public int currentPick, numPicks;

    public void Setup(int numPicks)
    {
        if (numPicks != pickImages.Count)
            Dbg.LogError("ERROR! Lock Picking - Pick Images in UI don't match pick count assumed by game", this);
        (currentPick, this.numPicks) = (0, numPicks);
        for (int i = 0; i < pickImages.Count; i++)
            pickImages[i].SceneObject.SetActive(i < numPicks);
    }

    /// <returns>The number of broken picks.</returns>
    public int BreakPick()
    {
        if (currentPick < numPicks && currentPick < pickImages.Count)
            StartRoutine(AnimatePickFadeOut(currentPick++, FadeSeconds));
        return currentPick;
    }

    public IEnumerator AnimatePickFadeOut(int pickIndex, float fadeTime)
    {
        yield return pickImages[pickIndex].TweenAlpha(0, fadeTime);
    }
}
