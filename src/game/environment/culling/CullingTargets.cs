/// <summary>What the culling groups hide: visuals, or the objects directly below the group.</summary>
internal static class CullingTargets
{
    internal static List<Visual> RenderersOf(SceneObject group) => group.GetAllInChildren<Visual>(inactive: true);

    /// <summary>
    /// One sample answers for the whole group: the first visual that still exists, or the first
    /// child. A group with neither counts as visible.
    /// </summary>
    internal static bool IsVisible(SceneObject group, List<Visual> renderers, bool onlyRenderers) => onlyRenderers
        ? renderers.Find(static visual => visual.Exists()).OrNull()?.IsHidden != true
        : group.ChildCount == 0 || group.Children[0].Active;

    internal static void SetVisible(SceneObject group, List<Visual> renderers, bool onlyRenderers, bool isVisible)
    {
        if (onlyRenderers)
        {
            foreach (var visual in renderers)
                visual.IsHidden = !isVisible;
            return;
        }
        // The group's own object stays active, so components on it can show the children again.
        foreach (var child in group.Children)
            child.SetActive(isVisible);
    }
}
