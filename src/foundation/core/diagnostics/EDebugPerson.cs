/// <summary>The person a log line is meant for. Nothing filters lines by it.</summary>
public enum EDebugPerson { ALL, Client1, Client2, Client3, Client4, Client5, Server1, Server2, Design1, Design2, Art1, Art2, END }
