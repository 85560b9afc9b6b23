/// <summary>Makes an entry of each child object, and an empty one of the same size. So the gaps show where entries without an element are.</summary>
public sealed class PooledLayoutTest : BehaviourBase
{
    [Authored] private PooledVerticalLayoutGroup _group;

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var child in SceneObject.Children)
        {
            var shown = new PooledLayoutElement((Rect)child.Transform);
            (shown.layoutInfo.minWidth, shown.layoutInfo.minHeight) = (shown.layoutInfo.preferredWidth, shown.layoutInfo.preferredHeight);
            _group.AddChild(shown);
            _group.AddChild(new PooledLayoutElement { layoutInfo = shown.layoutInfo });
        }
        _group.SetDirty();
    }

    [Callable]
    public void Shuffle()
    {
        _group.childrenElements.Shuffle();
        _group.SetSiblingIndexesFromListIndex();
        _group.SetDirty();
    }
}
