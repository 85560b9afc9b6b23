/// <summary>A notice as the news board gets it.</summary>
public class DecreeItem(DecreeDefComponent decree)
{
    /// <summary>
    /// The number picks the parent in UI_Window_Decrees, so Events = 1 goes under the second one.
    /// SpawnDecree skips a notice whose number has no parent.
    /// </summary>
    public enum DecreeCategory { FrontPage = 0, Events = 1, CheckItOut = 2 }

    /// <summary>
    /// Billboard notices also lend their pictures to DecreeBoard_Interactable.
    /// </summary>
    public enum DecreeLayoutType { Billboard = 0, ImageWithText = 1, TextWithIcon = 2, TextOnly = 3, ImageOnly = 4 }

    public readonly string headerLocalizationDefId = decree.localizedHeaderDefId;
    public readonly string messageLocalizationDefId = decree.localizedMessageDefId;
    public readonly string imageDefId = decree.imageDefID;
    public readonly DecreeCategory decreeCategory = decree.decreeCategory;
    public readonly DecreeLayoutType decreeLayoutType = decree.decreeLayoutType;
}
