/// <summary>Tells all shaders where the player's creature is. Grass bends away from it.</summary>
public class FXGlobalVariables : ManagedBehaviour
{
    private static readonly int _globalPlayerPositionName = Names.Id("PlayerPosition");

    private Vector3 _playerPosition;

    protected override void MUpdate()
    {
        base.MUpdate();
        if (!Avatar_Local.instance.Exists())
            return;
        var position = Avatar_Local.instance.Transform.Position;
        if (Vector3.DistanceSquared(position, _playerPosition) < 1e-10f)
            return;
        Shader.SetGlobal(_globalPlayerPositionName, new Vector4(position, 0));
        _playerPosition = position;
    }
}
