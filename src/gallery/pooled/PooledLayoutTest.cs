/// <summary>Gives a layout two entries for each child: one that moves the child, and an empty one behind it.</summary>
public class PooledLayoutTest : BehaviourBase
{
    [Authored] private PooledVerticalLayoutGroup _group;

    protected override void OnStart()
    {
        foreach (var child in SceneObject.Children)
        {
            _group.AddChild(new PooledLayoutElement((Rect)child.Transform, isBound: true));
            _group.AddChild(new PooledLayoutElement((Rect)child.Transform, isBound: false));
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
