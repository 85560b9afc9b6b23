using System.Text.Json.Nodes;

/// <summary>What came of a web request.</summary>
public class WWWResponse
{
    /// <summary>The HTTP status; -1 if no answer came.</summary>
    public int status;
    public string? body;

    public bool isSuccess => (uint)(status - 200) < 100;
}

/// <summary>The same, with the body read into a record whose fields are named as the members of the answer.</summary>
/// <remarks>The body is read whatever the status: refusals carry records too. One that cannot be read leaves the record as it is.</remarks>
public class WWWResponse<T> where T : new()
{
    public int status;
    public T value = new();
    public string? body;

    public WWWResponse(int status) => this.status = status;

    public WWWResponse(int status, T value)
    {
        this.status = status;
        this.value = value;
    }

    public WWWResponse(WWWResponse response)
    {
        (status, body) = (response.status, response.body);
        try
        {
            if (body?.StartsWith('{') == true)
                value = FieldJson.Read<T>(body);
            else if (value is IWWWCustomResponse<T> custom)
                custom.Parse(this);
        }
        catch (Exception problem) when (problem is System.Text.Json.JsonException or FormatException or InvalidOperationException or NullReferenceException)
        {
            // Callers ask the status before they use the record.
        }
    }

    public bool IsSuccess => (uint)(status - 200) < 100;
}

/// <summary>A record that reads answers which are no JSON object.</summary>
public interface IWWWCustomResponse<T> where T : new()
{
    void Parse(WWWResponse<T> response);
}
