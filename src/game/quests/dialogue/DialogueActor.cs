/// <summary>Somebody who speaks in a dialogue.</summary>
[Authored]
public class DialogueActor
{
    /// <summary>The name by which the lines of the dialogue refer to the speaker.</summary>
    public string name = "";
    public Sprite? portrait;

    /// <summary>The colour of what the speaker says.</summary>
    public Color dialogueColor = Color.White;
    public SceneObject? node;
}
