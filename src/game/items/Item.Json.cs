/*
 * Fills an item from the server's JSON, writes it back as JSON, and merges a newer copy into an
 * item that is already held. Parse reads the id, type and definition id, then lets each component
 * read its own part, and calls OnLoaded once they are all there. UpdateFromServer merges by
 * component class: a known component takes over the newer data, an unknown one is added.
 */
using System.Text.Json;
using System.Text.Json.Nodes;

// Converts items from and to JSON, and updates them when the server sends them again.
public partial class Item
{
    private void Parse(JsonNode? data)
    {
        var json = data as JsonObject ?? throw new FormatException("An item must be a JSON object.");
        Id = (string?)json["id"] ?? throw new FormatException("An item has no id.");
        ItemType = (ItemType)((int?)json["type"] ?? 0);
        // Text and numbers both end up as text, so 12 and "12" give the same defID. A missing id
        // is allowed; an object, array or boolean fails the whole item.
        defID = json["defId"] switch
        {
            null => null,
            JsonValue id when id.GetValueKind() is JsonValueKind.String or JsonValueKind.Number => id.ToString(),
            _ => throw new FormatException($"The def id of item {Id} is neither text nor number."),
        };
        if (json["components"] is { } components)
        {
            foreach (var (key, value) in components.AsObject())
            {
                if (ItemComponent.GetTypeFromJsonKey(key) is { } type)
                    AddComponent(type).ParseJson(this, value);
            }
        }
        if (GetComponent<TimestampItemComponent>() is { } created)
            timeCreated = created.Timestamp;
        OnLoaded();
    }

    public void OnLoaded() => ForEachComponent(static component => component.OnLoaded());

    public JsonObject ToJson()
    {
        var json = new JsonObject { ["id"] = Id, ["type"] = (int)ItemType };
        var components = new JsonObject();
        ForEachComponent(component => components[ItemComponent.GetJsonKeyFromType(component.GetType())] = component.ToJson());
        if (components.Count > 0)
            json["components"] = components;
        json["defId"] = defID;
        return json;
    }

    /// <summary>Updates the item's components from a newer copy. Components that the copy doesn't have stay.</summary>
    public void UpdateFromServer(Item clone)
    {
        clone.ForEachComponent(newer =>
        {
            if (GetComponent(newer.GetType()) is { } known)
                known.UpdateFromServer(newer);
            else
                AddComponentFromUpdate(newer);
        });
        // Runs after the merge, so it also reaches components added just now, and those that the
        // copy lacks.
        ForEachComponent(component =>
        {
            if (clone.GetComponent(component.GetType()) is not { IsClientOnly: true })
                component.OnRemovedFromUpdate();
        });
    }

    public ItemComponent AddComponentFromUpdate(ItemComponent compFromServer)
    {
        var component = AddComponent(compFromServer.GetType());
        // The copy travels through JSON and keeps the target's own item, so AddComponent must have
        // set that item before.
        compFromServer.CopyInto(component);
        component.OnAddedFromUpdate(compFromServer);
        return component;
    }
}
