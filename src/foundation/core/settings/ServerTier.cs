/// <summary>The servers that the client talks to. All but <see cref="STAGE"/> and <see cref="PROD"/> count as development servers.</summary>
public enum ServerTier { DEV = 0, STAGE = 1, PROD = 2, DEV3 = 3, DEV4, DEV5, DEV6, DEV7, DEV8, DEV9, LOCAL = 99 }
