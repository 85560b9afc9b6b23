/// <summary>
/// Numbers the kinds of chest upwards from 0; -1, for none specified, stays outside that range.
/// </summary>
public enum LockPickingChestType { NotSpecified = -1, Bronze = 0, Silver = 1, Gold = 2 }
