/// <summary>A value that several objects share through an asset. It starts with the authored value each time the asset is loaded.</summary>
[NotYetUsed("For content that shares a value between scenes. Quests and graphs have variables of their own.")]
public abstract class AssetVariable<T> : Asset, IFieldHooks
{
    /// <summary>
    /// Only AfterRead reads this field. Changes made during play go to runtimeValue, so the
    /// authored value stays intact for the next load.
    /// </summary>
    [Authored] private T? initialValue;
    [Runtime] public T? runtimeValue;

    /// <summary>
    /// Overwrites whatever runtimeValue held. For a reference type such as Texture only the
    /// reference is copied, so both fields then point to the same object.
    /// </summary>
    void IFieldHooks.AfterRead() => runtimeValue = initialValue;
}

/// <summary>
/// The subclass only fixes T. For a value type T? is plain int, not a nullable, so an unset value
/// reads as 0.
/// </summary>
[NotYetUsed("See AssetVariable.")]
public class IntVariable : AssetVariable<int>;

[NotYetUsed("See AssetVariable.")]
public class FloatVariable : AssetVariable<float>;

[NotYetUsed("See AssetVariable.")]
public class BoolVariable : AssetVariable<bool>;

[NotYetUsed("See AssetVariable.")]
public class Vector2Variable : AssetVariable<Vector2>;

[NotYetUsed("See AssetVariable.")]
public class Vector3Variable : AssetVariable<Vector3>;

[NotYetUsed("See AssetVariable.")]
public class TextureVariable : AssetVariable<Texture>;

[NotYetUsed("See AssetVariable.")]
public class TransformVariable : AssetVariable<Transform>;

[NotYetUsed("See AssetVariable.")]
public class ObjectVariable : AssetVariable<EngineObject>;

[NotYetUsed("See AssetVariable.")]
public class SceneObjectVariable : AssetVariable<SceneObject>;
