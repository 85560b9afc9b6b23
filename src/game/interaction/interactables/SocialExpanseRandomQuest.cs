/// <summary>Chooses by chance which of several things are there, such as the letters of a quest.</summary>
public class SocialExpanseRandomQuest : BehaviourBase
{
    public List<SceneObject> collectables = [];

    [Callable]
    public void Setup(int numberOfObjects)
    {
        var left = collectables.ToList();
        for (int i = 0; i < numberOfObjects && left.Count > 0; i++)
        {
            int chosen = Rng.Range(0, left.Count);
            left[chosen].OrNull()?.SetActive(true);
            left.RemoveAt(chosen);
        }
        left.ForEach(static one => one.OrNull()?.SetActive(false));
    }
}
