/// <summary>A value that several objects share through an asset. It starts with the authored value each time the asset is loaded.</summary>
public abstract class AssetVariable<T> : Asset, IFieldHooks
{
    [Authored] private T? initialValue;
    [Runtime] public T? runtimeValue;

    void IFieldHooks.AfterRead() => runtimeValue = initialValue;
}

public class IntVariable : AssetVariable<int>;

public class FloatVariable : AssetVariable<float>;

public class BoolVariable : AssetVariable<bool>;

public class Vector2Variable : AssetVariable<Vector2>;

public class Vector3Variable : AssetVariable<Vector3>;

public class TextureVariable : AssetVariable<Texture>;

public class TransformVariable : AssetVariable<Transform>;

public class ObjectVariable : AssetVariable<EngineObject>;

public class SceneObjectVariable : AssetVariable<SceneObject>;
