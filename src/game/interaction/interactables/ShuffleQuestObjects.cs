/// <summary>Shows one object of each of five groups. The groups stand for different things, such as clues, so no two show the same one.</summary>
public class ShuffleQuestObjects : BehaviourBase
{
    /// <summary>At least as many as there are groups, or the last groups have none left to show.</summary>
    public int objectsInEachGroup;
    public SceneObject?[] group1 = [], group2 = [], group3 = [], group4 = [], group5 = [];

    [Callable]
    public void Shuffle()
    {
        var left = Enumerable.Range(0, objectsInEachGroup).ToList();
        foreach (var group in new[] { group1, group2, group3, group4, group5 })
        {
            int chosen = -1;
            if (left.Count > 0)
            {
                int at = Rng.Range(0, left.Count);
                chosen = left[at];
                left.RemoveAt(at);
            }
            for (int i = 0; i < group.Length; i++)
                group[i].OrNull()?.SetActive(i == chosen);
        }
    }
}
