/// <summary>A button for one character. Above the list of all characters, it leads back to the one that was edited last.</summary>
public class UI_NPCDefItem : BehaviourBase
{
    [Authored] private KxTextLabel _text;

    private BaseDef? _def;

    /// <summary>The character that was edited last; null before the first one.</summary>
    internal static BaseDef? Latest { get; set; }

    protected override void OnStart()
    {
        SceneObject.SetActive(Latest is not null);
        if (Latest is not null)
            Setup(Latest);
    }

    public void Setup(BaseDef inDef)
    {
        _def = inDef;
        _text.Text = inDef.defName;
    }

    [Callable]
    public void SelectDef()
    {
        if (_def is not null)
            UI_Window_DesignerNPCSelector.Edit(_def);
    }
}
