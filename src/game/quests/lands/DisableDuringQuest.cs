/// <summary>Hides its object if a quest has added its own scene to the land, such as a torn sky.</summary>
public class DisableDuringQuest : BehaviourBase
{
    public string questSceneName = "";

    protected override void OnStart() => this.Listen<SocialExpanseStartupMessage>(_ =>
    {
        if (Scenes.Find(questSceneName) is not null)
            SceneObject.SetActive(false);
    });
}
