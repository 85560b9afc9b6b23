/// <summary>Passes two colours to an icon's shader. Buttons use it to colour their icons.</summary>
public class UI_ColorizedIcon : BehaviourBase, IMeshHook
{
    [Authored] private Color _color1 = new(0, 1, 1);
    [Authored] private Color _color2 = new(1, 0, 1);

    public Color Color1 { get => _color1; set => Change(ref _color1, value); }
    public Color Color2 { get => _color2; set => Change(ref _color2, value); }

    /// <summary>
    /// An equal value returns early and spares a rebuild of the mesh. Without a Graphic beside it,
    /// the colour is only stored.
    /// </summary>
    private void Change(ref Color field, Color value)
    {
        if (field == value)
            return;
        field = value;
        Get<Graphic>()?.MarkMesh();
    }

    public void Modify(MeshWriter mesh)
    {
        // By ref, so that the writes reach the mesh itself. The first colour replaces the vertex
        // colour; the second is split into R, G and B, A, as each extra channel holds two numbers.
        foreach (ref var vertex in mesh.Vertices)
        {
            vertex.Color = _color1.Packed;
            vertex.Extra1 = new Vector2(_color2.R, _color2.G);
            vertex.Extra2 = new Vector2(_color2.B, _color2.A);
        }
    }
}
