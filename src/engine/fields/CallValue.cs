/*
 * Holds one value of a kind that _kind names, set by the implicit conversions below.
 * CallableMethod picks a method by Kind, then reads the property that matches the parameter's
 * type, so some properties also convert from other kinds.
 */
using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// None comes first, so default(CallValue) means no value. FieldJson writes enumerations as
/// numbers, so another order would change the meaning of stored values.
/// </summary>
public enum CallValueKind { None, Whole, Number, Text, Vector, Object }

/// <summary>The value that a wired event, clip event or timeline passes to a method. It can also be no value at all.</summary>
[Authored]
public struct CallValue
{
    [Authored] private CallValueKind _kind;
    [Authored] private Vector4 _numbers;
    [Authored] private int _whole;
    [Authored] private string? _text;
    [Authored] private EngineObject? _object;

    public readonly CallValueKind Kind => _kind;

    /// <summary>
    /// A number is cut to a whole first: 0.5 becomes 0 and reads as false.
    /// </summary>
    public readonly bool Bool => _kind == CallValueKind.Text ? bool.TryParse(_text, out bool value) && value : Whole != 0;
    public readonly int Whole => _kind == CallValueKind.Number ? (int)_numbers.X : _whole;
    public readonly float Number => _kind == CallValueKind.Whole ? _whole : _numbers.X;
    public readonly string Text => _text ?? "";
    public readonly Vector4 Vector => _numbers;
    public readonly EngineObject? Object => _object.OrNull();

    /// <summary>
    /// Bool has no kind of its own: true is Whole 1 and false is Whole 0.
    /// </summary>
    public static implicit operator CallValue(bool value) => new() { _kind = CallValueKind.Whole, _whole = value ? 1 : 0 };
    public static implicit operator CallValue(int value) => new() { _kind = CallValueKind.Whole, _whole = value };
    public static implicit operator CallValue(float value) => new() { _kind = CallValueKind.Number, _numbers = new Vector4(value, 0, 0, 0) };
    public static implicit operator CallValue(string? value) => new() { _kind = CallValueKind.Text, _text = value };
    public static implicit operator CallValue(Vector4 value) => new() { _kind = CallValueKind.Vector, _numbers = value };
    public static implicit operator CallValue(Color value) => (Vector4)value;
    public static implicit operator CallValue(Vector3 value) => new Vector4(value, 0);
    /// <summary>
    /// Goes on through the Vector4 conversion: (5, 2) is stored as (5, 2, 0, 0).
    /// </summary>
    public static implicit operator CallValue(Vector2 value) => new Vector4(value, 0, 0);
    public static implicit operator CallValue(EngineObject? value) => new() { _kind = CallValueKind.Object, _object = value };
}
