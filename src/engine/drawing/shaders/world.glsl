// Ground, walls and things.
#shader Tamsel/World
#texture _MainTex white
#value _Color 1 1 1 1
