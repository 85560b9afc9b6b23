/// <summary>Base of all requests to a service. Their public fields are sent as JSON, beginning with the operation.</summary>
public class PersistentServiceRequest
{
    public string cmd = "";
}
