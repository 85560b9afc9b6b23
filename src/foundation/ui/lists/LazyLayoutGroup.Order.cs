// The entries and their order. After a change call SetDirty.
public abstract partial class LazyLayoutGroup
{
    /// <summary>All entries in the order in which they stand.</summary>
    public List<LazyLayoutElement> childrenElements { get; set; } = [];

    public LazyLayoutElement AddChild(Rect inTransform)
    {
        var element = new LazyLayoutElement(inTransform);
        AddChild(element);
        return element;
    }

    public void AddChild(LazyLayoutElement inLazyLayoutElement)
    {
        inLazyLayoutElement.siblingIndex = childrenElements.Count;
        childrenElements.Add(inLazyLayoutElement);
    }

    public void RemoveChild(LazyLayoutElement inLayoutElement)
    {
        int at = childrenElements.IndexOf(inLayoutElement);
        if (at < 0)
            return;
        childrenElements.RemoveAt(at);
        Renumber(at, childrenElements.Count - 1);
    }

    public void RemoveChild(Transform? inTransform)
    {
        if (GetChild(inTransform) is { } element)
            RemoveChild(element);
    }

    /// <summary>The entry that an element shows.</summary>
    public LazyLayoutElement? GetChild(Transform? inTransform) =>
        inTransform.Exists() ? childrenElements.Find(element => ReferenceEquals(element.rectTransform, inTransform)) : null;

    public void SetChildActive(Transform? inTransform, bool inActive, bool inAllowMoveToEndOfList = false)
    {
        if (GetChild(inTransform) is not { } element)
            return;
        element.SetActive(inActive);
        if (!inActive && inAllowMoveToEndOfList)
            SetAsLastSibling(element);
    }

    /// <summary>-1 if it takes no part in the layout.</summary>
    public int GetTrackedSiblingIndex(LazyLayoutElement? inElement) => inElement is null ? -1 : trackedChildrenElements.IndexOf(inElement);

    public int GetTrackedSiblingIndex(Transform? inTransform) => GetTrackedSiblingIndex(GetChild(inTransform));

    public void SetAsLastSibling(LazyLayoutElement inElement) => SetSiblingIndex(inElement, childrenElements.Count - 1);

    public void SetAsLastSibling(Transform? inTransform)
    {
        if (GetChild(inTransform) is { } element)
            SetAsLastSibling(element);
    }

    /// <summary>Moves an entry; the others close up.</summary>
    public void SetSiblingIndex(LazyLayoutElement inLayoutElement, int inSiblingIndex)
    {
        int from = childrenElements.IndexOf(inLayoutElement);
        if (from < 0 || inSiblingIndex < 0)
            return;
        int to = Math.Min(inSiblingIndex, childrenElements.Count - 1);
        childrenElements.MoveElement(from, to);
        Renumber(Math.Min(from, to), Math.Max(from, to));
    }

    public void SetSiblingIndex(Transform? inTransform, int inSiblingIndex)
    {
        if (GetChild(inTransform) is { } element)
            SetSiblingIndex(element, inSiblingIndex);
    }

    /// <summary>Only notes its new place. When all are noted, <see cref="ApplySiblingIndicies"/> puts them in order at once.</summary>
    public void SetSiblingIndexSoft(LazyLayoutElement inLayoutElement, int inSiblingIndex) => inLayoutElement.siblingIndex = inSiblingIndex;

    public void SetSiblingIndexSoft(Transform? inTransform, int inSiblingIndex)
    {
        if (GetChild(inTransform) is { } element)
            SetSiblingIndexSoft(element, inSiblingIndex);
    }

    public void SetAsLastSiblingSoft(LazyLayoutElement inElement) => SetSiblingIndexSoft(inElement, childrenElements.Count - 1);

    public void SetAsLastSiblingSoft(Transform? inTransform) => SetSiblingIndexSoft(inTransform, childrenElements.Count - 1);

    public void ApplySiblingIndicies() => childrenElements.Sort(static (a, b) => a.siblingIndex.CompareTo(b.siblingIndex));

    public void SetSiblingIndexesFromListIndex() => Renumber(0, childrenElements.Count - 1);

    private void Renumber(int first, int last)
    {
        for (int i = first; i <= last; i++)
            childrenElements[i].siblingIndex = i;
    }
}
