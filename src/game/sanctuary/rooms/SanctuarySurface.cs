/// <summary>A floor, wall or piece of ground on which objects can stand or hang.</summary>
[ManagedBehaviourManager("SanctuaryManager")]
public class SanctuarySurface : ManagedBehaviour
{
    private int _index = -1;
    private MeshCollider? _meshCollider;
    private BoxCollider? _boxCollider;

    public MeshCollider? meshCollider => _meshCollider.Exists() ? _meshCollider : _meshCollider = GetInChildren<MeshCollider>(inactive: true);
    public BoxCollider? boxCollider => _boxCollider.Exists() ? _boxCollider : _boxCollider = GetInChildren<BoxCollider>(inactive: true);

    /// <summary>The number by which saved objects know their surface. -1 for the garden.</summary>
    public int GetIndex() => _index;

    public void SetIndex(int inIndex) => _index = inIndex;

    protected override void MStart()
    {
        base.MStart();
        SanctuaryController.SplitMaterials(Transform);
    }
}
