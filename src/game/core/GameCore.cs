/// <summary>
/// The game's main app root. The managers start in the order of these fields. Before the start, a field holds the template
/// of its manager; after it, the manager itself. The builder checks that content sets all of them.
/// </summary>
public class GameCore : Core
{
    public MessageManager messageManager;
    public GlobalSettingsManager globalSettingsManager;
    public PlatformManager platformManager;
    public ChartDataManager chartDataManager;
    public UserManager userManager;
    public WindowManager windowManager;
    public ObjectCacheManager objectCacheManager;
    public LoadingManager loadingManager;
    public BundleManager bundleManager;
    public CoreBundleManager2 coreBundleManager2;
    public TamselAudioManager tamselAudioManager;
    public ActorCacheManager actorCacheManager;
    public NetworkManager networkManager;
    public TamselInputManager tamselInputManager;
    public RoomManager roomManager;
    public WorldObjectManager worldObjectManager;
    public InteractionManager interactionManager;
    public MinimapManager minimapManager;
    public LobbyManager lobbyManager;
    public QuestManager questManager;
    public IconManager iconManager;
    public SanctuaryManager sanctuaryManager;
    public InventoryHelperManager inventoryHelperManager;
    public ChatManager chatManager;
    public GameSettingsManager gameSettingsManager;
    public RelationshipManager relationshipManager;
    public TradeManager tradeManager;
    public CursorManager cursorManager;
    public GlobalShaderManager globalShaderManager;
    public CinematicManager cinematicManager;
    public GiftManager giftManager;
    public NotificationManager notificationManager;
    public SeasonPassManager seasonPassManager;
    public XPManager xpManager;
    public TweenManager tweenManager;
    public VideoRecorderManager videoRecorderManager;
    public AudioOutputRecorderManager audioOutputRecorderManager;
    public IAPManager iapManager;
    public CrashReportManager crashReportManager;
    public CoreNotificationManager coreNotificationManager;
    public GlidingManager glidingManager;
    public TamselVoiceManager voiceManager;
    public AnalyticsManager analyticsManager;
}
