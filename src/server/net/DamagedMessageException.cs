namespace Tamsel.Server;

/// <summary>A message that no game can have sent. The connection that it came over ends.</summary>
internal sealed class DamagedMessageException(string message) : Exception(message);
