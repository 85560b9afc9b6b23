// The entries and their order. Call SetDirty after changes.
public abstract partial class LazyLayoutGroup
{
    /// <summary>All entries in their order.</summary>
    public List<LazyLayoutElement> childrenElements { get; set; } = [];

    /// <summary>
    /// Doesn't check whether the transform already has an entry, so OnStart asks GetChild first.
    /// </summary>
    public LazyLayoutElement AddChild(Rect inTransform)
    {
        var element = new LazyLayoutElement(inTransform);
        AddChild(element);
        return element;
    }

    public void AddChild(LazyLayoutElement inLazyLayoutElement)
    {
        // The count before adding is the new entry's position: with three entries in the list, the
        // fourth gets index 3.
        inLazyLayoutElement.siblingIndex = childrenElements.Count;
        childrenElements.Add(inLazyLayoutElement);
    }

    public void RemoveChild(LazyLayoutElement inLayoutElement)
    {
        // Searches the list instead of using siblingIndex, which can differ from the real position
        // after SetSiblingIndexSoft.
        int index = childrenElements.IndexOf(inLayoutElement);
        if (index < 0)
            return;
        childrenElements.RemoveAt(index);
        // Only the entries behind the gap have moved up by one, so those before it keep their
        // numbers.
        Renumber(index, childrenElements.Count - 1);
    }

    public void RemoveChild(Transform? inTransform)
    {
        // GetChild gives null for a missing transform or one without an entry; then nothing is
        // removed.
        if (GetChild(inTransform) is { } element)
            RemoveChild(element);
    }

    /// <summary>Finds the entry that an element shows.</summary>
    public LazyLayoutElement? GetChild(Transform? inTransform) =>
        inTransform.Exists() ? childrenElements.Find(element => ReferenceEquals(element.rectTransform, inTransform)) : null;

    [NotYetUsed("For lists that hide entries without removing them.")]
    public void SetChildActive(Transform? inTransform, bool inActive, bool inAllowMoveToEndOfList = false)
    {
        if (GetChild(inTransform) is not { } element)
            return;
        element.SetActive(inActive);
        // Only hiding moves the entry. Showing it again leaves it where it is then.
        if (!inActive && inAllowMoveToEndOfList)
            SetAsLastSibling(element);
    }

    /// <summary>The index among the entries that take part in the layout; -1 if this one doesn't.</summary>
    public int GetTrackedSiblingIndex(LazyLayoutElement? inElement) =>
        inElement is null ? -1 : trackedChildrenElements.IndexOf(inElement);

    /// <summary>
    /// Gives -1 for a transform without an entry. The tracked entries are collected during a layout
    /// update, so later changes to the list don't show here until the next one.
    /// </summary>
    public int GetTrackedSiblingIndex(Transform? inTransform) => GetTrackedSiblingIndex(GetChild(inTransform));

    public void SetAsLastSibling(LazyLayoutElement inElement) => SetSiblingIndex(inElement, childrenElements.Count - 1);

    [NotYetUsed("Use the overload with the list's element.")]
    public void SetAsLastSibling(Transform? inTransform)
    {
        if (GetChild(inTransform) is { } element)
            SetAsLastSibling(element);
    }

    /// <summary>Moves an entry to another index.</summary>
    public void SetSiblingIndex(LazyLayoutElement inLayoutElement, int inSiblingIndex)
    {
        int from = childrenElements.IndexOf(inLayoutElement);
        // A negative index is ignored, while one past the end is limited to the last place: with
        // five entries, 9 becomes 4.
        if (from < 0 || inSiblingIndex < 0)
            return;
        int to = Math.Min(inSiblingIndex, childrenElements.Count - 1);
        childrenElements.MoveElement(from, to);
        // Entries outside the two positions haven't moved. A move from 4 to 1 renumbers only 1 to
        // 4.
        Renumber(Math.Min(from, to), Math.Max(from, to));
    }

    public void SetSiblingIndex(Transform? inTransform, int inSiblingIndex)
    {
        if (GetChild(inTransform) is { } element)
            SetSiblingIndex(element, inSiblingIndex);
    }

    /// <summary>
    /// Sets a new index without moving the entry yet. After all new indexes are set, <see cref="ApplySiblingIndicies"/> sorts
    /// the list once.
    /// </summary>
    public void SetSiblingIndexSoft(LazyLayoutElement inLayoutElement, int inSiblingIndex) => inLayoutElement.siblingIndex = inSiblingIndex;

    [NotYetUsed("Use the overload with the list's element.")]
    public void SetSiblingIndexSoft(Transform? inTransform, int inSiblingIndex)
    {
        if (GetChild(inTransform) is { } element)
            SetSiblingIndexSoft(element, inSiblingIndex);
    }

    [NotYetUsed("Use SetSiblingIndexSoft.")]
    public void SetAsLastSiblingSoft(LazyLayoutElement inElement) => SetSiblingIndexSoft(inElement, childrenElements.Count - 1);

    [NotYetUsed("Use SetSiblingIndexSoft.")]
    public void SetAsLastSiblingSoft(Transform? inTransform) => SetSiblingIndexSoft(inTransform, childrenElements.Count - 1);

    /// <summary>
    /// List.Sort doesn't keep the order of ties, so entries that must stay in order need different
    /// indexes.
    /// </summary>
    public void ApplySiblingIndicies() => childrenElements.Sort(static (a, b) => a.siblingIndex.CompareTo(b.siblingIndex));

    /// <summary>
    /// Closes gaps and ties that soft indexes leave, so it must run after the sort: 2, 5, 9 become
    /// 0, 1, 2.
    /// </summary>
    public void SetSiblingIndexesFromListIndex() => Renumber(0, childrenElements.Count - 1);

    /// <summary>
    /// Both ends are included. If last is below first, as after removing the last entry or in an
    /// empty list, nothing happens.
    /// </summary>
    private void Renumber(int first, int last)
    {
        for (int i = first; i <= last; i++)
            childrenElements[i].siblingIndex = i;
    }
}
