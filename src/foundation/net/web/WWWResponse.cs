using System.Text.Json.Nodes;

/// <summary>The result of a web request.</summary>
public class WWWResponse
{
    /// <summary>The HTTP status; -1 if no answer came.</summary>
    public int status;
    public string? body;

    public bool isSuccess => (uint)(status - 200) < 100;
}

/// <summary>The result of a web request, with the body read into a record. Its fields have the names of the JSON members.</summary>
/// <remarks>The body is read for every status, because refusals carry records too. If that fails, the record keeps its default values.</remarks>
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
        catch (Exception exception)
            when (exception is System.Text.Json.JsonException or FormatException or InvalidOperationException or NullReferenceException)
        {
            // Callers check the status before they use the record.
        }
    }

    public bool IsSuccess => (uint)(status - 200) < 100;
}

/// <summary>A record that reads answers which are not JSON objects, such as lists.</summary>
public interface IWWWCustomResponse<T> where T : new()
{
    void Parse(WWWResponse<T> response);
}
