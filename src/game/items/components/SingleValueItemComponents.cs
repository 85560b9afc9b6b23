/*
 * Reads and writes components whose JSON is an object with one property. A subclass names that
 * property through JsonKey, and the generic base converts the value both ways. Number components
 * reject JSON without it, while text components keep what they have.
 */
using System.Text.Json.Nodes;

/// <summary>Base of components with a single value.</summary>
public abstract class SingleValueItemComponentBase<T> : ItemComponent
{
    public T value = default!;

    public abstract string JsonKey { get; }

    public override ItemComponent ParseJsonOverride(JsonNode? jsonData)
    {
        // Throws on a missing or null property, and GetValue throws on a mismatched type, so a
        // failed read leaves the old value.
        value = (jsonData?[JsonKey] ?? throw new FormatException($"A {GetType().Name} has no {JsonKey}.")).GetValue<T>();
        return this;
    }

    public override JsonNode ToJsonOverride() => new JsonObject { [JsonKey] = JsonValue.Create(value) };
}

public abstract class SingleIntItemComponentBase : SingleValueItemComponentBase<int>;

[NotYetUsed("For components with one number. Those so far have whole numbers with a sign, or texts.")]
public abstract class SingleUIntItemComponentBase : SingleValueItemComponentBase<uint>;

[NotYetUsed("For components with one number. Those so far have whole numbers with a sign, or texts.")]
public abstract class SingleFloatItemComponentBase : SingleValueItemComponentBase<float>;

/// <summary>Base of components with a single text. If the JSON has no text, the old one stays.</summary>
public abstract class SingleStringItemComponentBase : SingleValueItemComponentBase<string>
{
    /// <summary>
    /// The default of a string is null, so texts start empty instead.
    /// </summary>
    protected SingleStringItemComponentBase() => value = "";

    public override ItemComponent ParseJsonOverride(JsonNode? jsonData) => jsonData?[JsonKey] is null ? this : base.ParseJsonOverride(jsonData);
}
