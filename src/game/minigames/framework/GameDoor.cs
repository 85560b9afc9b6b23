/// <summary>The door of a large game. Describes the game, lets players in, and shows its name and their best result on a poster.</summary>
public class GameDoor : Interactable
{
    [ChartDef("Level", Needs = typeof(MinigameDefComponent))] public string levelDefId = "";

    /// <summary>The variable that keeps the player's best result. 0 means that there is none yet.</summary>
    [ChartDef("CraftableItem", "UserVarTemplate")] public string bestResult = "";

    /// <summary>The place in the variable.</summary>
    public int key;

    /// <summary>True if the result is a time in milliseconds.</summary>
    public bool isTime;

    [Authored] private KxTextLabel _poster;

    protected override void MStartAfterLocal()
    {
        base.MStartAfterLocal();
        long best = bestResult.Length > 0 ? new CachedUserVar(bestResult).GetValue(key) : 0;
        string name = BaseDef.GetDef(levelDefId)?.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "";
        string result = best > 0
            ? LocalizationChartData.Format(LocalizationDefDefines.MINIGAME_BESTRESULT,
                isTime ? GameTime.Write(best / 1000f) : NumberText.Write(best))
            : LocalizationChartData.GetString(LocalizationDefDefines.MINIGAME_NORESULT);
        _poster.Text = $"{name}\n{result}";
    }

    public override void Interact()
    {
        PlayAudioAndFX();
        UI_Window_CasualGameConfirmation.OpenWindow(BaseDef.GetDef(levelDefId, false));
    }
}
