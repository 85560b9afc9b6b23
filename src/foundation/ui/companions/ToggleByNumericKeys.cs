/// <summary>Shows one of up to ten groups, chosen with the digit keys 1 to 9 and 0.</summary>
[NotYetUsed("For galleries and tests with several groups.")]
public class ToggleByNumericKeys : BehaviourBase
{
    public List<SceneObject> groups = [];

    protected override void OnUpdate()
    {
        for (int digit = 0; digit < 10; digit++)
        {
            if (!Keyboard.WasPressed(Key.Digit1 + digit))
                continue;
            for (int i = 0; i < groups.Count; i++)
                groups[i].OrNull()?.SetActive(i == digit);
            return;
        }
    }
}
