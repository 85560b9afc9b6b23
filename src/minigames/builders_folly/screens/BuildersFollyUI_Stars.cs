/// <summary>Shows points as stars: ten for each, and half a star for five.</summary>
public class BuildersFollyUI_Stars : BehaviourBase
{
    public Picture[] stars = [];

    /// <summary>Shows as many stars, and half stars, as the points are worth.</summary>
    public void Show(int points)
    {
        for (int i = 0; i < stars.Length; i++)
        {
            int halves = Math.Clamp(points / 5 - 2 * i, 0, 2);
            stars[i].SceneObject.SetActive(halves > 0);
            stars[i].FillAmount = halves / 2f;
        }
    }

    public void Paint(Color color)
    {
        foreach (var star in stars)
            star.Color = color;
    }

    public void Pulse(BuildersFollyUIManager screens)
    {
        foreach (var star in stars)
            screens.PulseTransform(star.Transform);
    }
}
