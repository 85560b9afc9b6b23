/// <summary>Turns flat things over: they get narrower until nothing is left of them, change, and get wider again.</summary>
public static class CardTurn
{
    /// <param name="size">The thing's usual scale.</param>
    /// <param name="growth">How much higher the thing is in the middle of the turn.</param>
    /// <param name="change">Called while the thing can't be seen.</param>
    public static IEnumerator Turn(Transform thing, Vector3 size, float seconds, float growth, Action change)
    {
        var narrow = new Vector3(0, size.Y + growth, size.Z + growth);
        float half = seconds / 2;
        for (float left = half; left > 0; left -= Clock.DeltaTime)
        {
            thing.LocalScale = Vector3.Lerp(narrow, size, left / half);
            yield return null;
        }
        change();
        for (float left = half; left > 0; left -= Clock.DeltaTime)
        {
            thing.LocalScale = Vector3.Lerp(size, narrow, left / half);
            yield return null;
        }
        thing.LocalScale = size;
    }
}
