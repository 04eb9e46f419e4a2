/*
 * Gives names to entries of the game's content, so that calling code doesn't repeat path strings.
 * Nothing here loads or checks a path: a wrong value still compiles and matters only where it is
 * used. Most values are PATH plus a suffix, while the others are complete literals that begin with
 * LocalData, Effects or UI. Three values contain the placeholder {0} and must be formatted before
 * use. The constants are compiled into the code that uses them, so other assemblies must be
 * rebuilt after a change, whereas START_TEMPLATES is an array that is read at run time and whose
 * elements can be replaced.
 */
namespace Tovari;

/// <summary>Paths in the game's content, mostly of templates for screens and their parts.</summary>
public static class GUITemplatePaths
{
    /// <summary>
    /// Has no slash at the end, so each suffix must begin with one: PATH + "/Panels/ShopMenu"
    /// becomes "UI/Prefabs/Statics/MainScene/Panels/ShopMenu". The compiler joins the parts, so the
    /// sums cost nothing at run time and are constants themselves. A change here moves all values
    /// that are built from it, but none of the complete literals, even those that also begin with
    /// "UI/".
    /// </summary>
    public const string PATH = "UI/Prefabs/Statics/MainScene";

    /// <summary>
    /// Ends like TERMS_OF_CONFIRM_AGREE_DISAGREE, but that one lies below PATH. They are separate
    /// entries, so a change to one doesn't reach the other. The prefix LOCAL_ isn't a reliable sign
    /// of the folder: LOADING_EFFECT and many other constants without it also begin with
    /// "LocalData/".
    /// </summary>
    public const string LOCAL_TERMS_OF_CONFIRM_AGREE_DISAGREE = "LocalData/UI/Prefabs/TermsOfConfirm_AgreeDisagree";
    public const string LOCAL_INPUT_USER_NAME = "LocalData/UI/Prefabs/InputUserNamePopup";
    public const string LOADING_EFFECT = "LocalData/UI/Prefabs/LoadingEffect";
    public const string LOADING_EFFECT_MANAGER = "LocalData/UI/Prefabs/LoadingEffectManager";
    /// <summary>
    /// Lies below "Effects", unlike the two loading effects above, which are in
    /// "LocalData/UI/Prefabs". The folder can't be told from the word EFFECT in a name.
    /// </summary>
    public const string EFFECT_BATTLE_LOADING = "Effects/UI/BattleLoading";
    public const string SUMMARY = "LocalData/UI/Prefabs/Summary";
    public const string BACKDROP = "LocalData/UI/Prefabs/Backdrop";
    /// <summary>
    /// The related MESSAGE_DIALOG_INCLUDE_ICON_LABEL isn't in this folder but directly in "/Panels"
    /// below PATH.
    /// </summary>
    public const string MESSAGE_DIALOG_LABEL = "LocalData/UI/Prefabs/PopupWindow/MessageDialogLabel";
    /// <summary>
    /// The windows come in two sizes, each without buttons in its name, with an OK button, and with
    /// OK and cancel buttons. The six paths are written out, so a new variant needs its own
    /// constant for each size.
    /// </summary>
    public const string POPUPWINDOW_SMALL = "LocalData/UI/Prefabs/PopupWindow/PopupWindow_Small";
    public const string POPUPWINDOW_LARGE = "LocalData/UI/Prefabs/PopupWindow/PopupWindow_Large";
    /// <summary>
    /// Written "OkButton" here but "OKButton" for the small window. So the path of one size can't
    /// be made from the other by replacing "Large" with "Small"; use the constants.
    /// </summary>
    public const string POPUPWINDOW_LARGE_OK_BUTTON = "LocalData/UI/Prefabs/PopupWindow/PopupWindow_Large_OkButton";
    public const string POPUPWINDOW_SMALL_OK_BUTTON = "LocalData/UI/Prefabs/PopupWindow/PopupWindow_Small_OKButton";
    /// <summary>
    /// Here both sizes use the same spelling, "OKCancelButton", unlike the variants with only an OK
    /// button.
    /// </summary>
    public const string POPUPWINDOW_LARGE_OK_CANCEL_BUTTON = "LocalData/UI/Prefabs/PopupWindow/PopupWindow_Large_OKCancelButton";
    public const string POPUPWINDOW_SMALL_OK_CANCEL_BUTTON = "LocalData/UI/Prefabs/PopupWindow/PopupWindow_Small_OKCancelButton";
    public const string MAINTENANCE_DIALOG = "LocalData/UI/Prefabs/MaintenancePopup";
    /// <summary>
    /// The name and the path share the spelling "Inherting", so search for that. The other account
    /// menus are in "/Panels/Account" below PATH and don't move together with this one.
    /// </summary>
    public const string INHERTING_ACCOUNT_MENU = "LocalData/UI/Prefabs/Account/InhertingAccountMenu";
    /// <summary>
    /// The folder and the template have the same name, so "StorySummary" must appear twice in the
    /// path. A search for SUMMARY doesn't find the name of this constant.
    /// </summary>
    public const string TUTORIAL_STORY_SUMMSRY = "LocalData/UI/Prefabs/StorySummary/StorySummary";
    /// <summary>
    /// Built from PATH although its neighbours are literals below "LocalData", so it follows a
    /// change of PATH and they don't. It shares its folder with the tutorial templates further
    /// below.
    /// </summary>
    public const string TUTORIAL_ARRIVAL = PATH + "/Panels/Tutorial/Arrival";
    /// <summary>
    /// The screen is below "LocalData", while the story menus and the story scroll item are below
    /// PATH.
    /// </summary>
    public const string STORY_SCREEN_SCENARIO = "LocalData/UI/Prefabs/Story/StoryScreen";
    /// <summary>
    /// The folder alone, without a slash at the end; a caller that appends a name must add the
    /// slash. The effects around it repeat "Effects/" in their literals instead of using this
    /// constant, so they must be changed separately if the folder moves.
    /// </summary>
    public const string EFFECT_PATH = "Effects";
    /// <summary>
    /// The path names a card drop and not a battle, so a search for the name of the constant
    /// doesn't lead to the template. The result panel CARDDROP_RESULT is a different entry below
    /// PATH.
    /// </summary>
    public const string EFFECT_WIN_THE_BATTLE = "Effects/DropCard/DropCard";
    public const string EFFECT_GACHA = "Effects/Gacha/tvr_Gacha";
    /// <summary>
    /// A fixed path in the folder that the next constant uses with a placeholder. Formatting that
    /// one with "mission_clear" gives exactly this value.
    /// </summary>
    public const string RAIDBOSS_EVENT_SUCCESS_EFFECT = "Effects/Mission/mission_clear";
    /// <summary>
    /// A format string, not a finished path: {0} stands for the last part. For example,
    /// string.Format with "mission_clear" returns "Effects/Mission/mission_clear". If it is used
    /// unformatted, the braces stay in the path.
    /// </summary>
    public const string RAIDBOSS_EVENT_PLAN_FLAG_EFFECT = "Effects/Mission/{0}";
    /// <summary>
    /// Must be formatted, and the argument comes at the start of the last part: "Barrack" gives
    /// "UI/Settings/BarrackHoverViewPosition.asset". This is the only value with a file extension,
    /// so code that appends an extension or expects none must treat it differently.
    /// </summary>
    public const string HOVER_VIEW_POSITION_SETTING = "UI/Settings/{0}HoverViewPosition.asset";
    /// <summary>
    /// Begins with "UI/Prefabs" like PATH but lies outside of "Statics/MainScene", so it is a
    /// complete literal and isn't affected by a change of PATH.
    /// </summary>
    public const string WEB_VIEW_DUMMY = "UI/Prefabs/VKUIBase/WebView_Dummy";
    /// <summary>
    /// This and the next constants lie in "UI/Debug", beside the normal screens and not below PATH.
    /// The dialog, its entry fields and its buttons are separate templates.
    /// </summary>
    public const string LEVEL_SELECT_DIALOG = "UI/Debug/LevelSelectDialog";
    public const string LEVEL_SELECT_ENTRY_FIELD = "UI/Debug/LevelSelectEntryField";
    public const string LEVEL_SELECT_BUTTON = "UI/Debug/LevelSelectButton";
    /// <summary>
    /// The path has the singular "SetResourceDialog", whereas the name of the constant and the path
    /// of GROUP_BUTTONS_SET_RESOURCES have the plural.
    /// </summary>
    public const string SET_RESOURCES_DIALOG = "UI/Debug/SetResourceDialog";
    public const string CHEATMODE_BUTTON = "UI/Debug/CheatModeButton";
    /// <summary>
    /// In spite of the prefix GROUP_BUTTONS_, the three cheating buttons are in "UI/Debug" and not
    /// in "/GroupButtons" below PATH. Code that picks templates by their folder therefore doesn't
    /// find them among the other group buttons.
    /// </summary>
    public const string GROUP_BUTTONS_CHEATING_UPGRADE = "UI/Debug/CheatingUpgradeButton";
    public const string GROUP_BUTTONS_CHEATING_REIN_SET = "UI/Debug/CheatingReinforceButton";
    public const string GROUP_BUTTONS_CHEATING_REIN_CLEAR = "UI/Debug/CheatingReinforceClearButton";
    public const string TITLE = "LocalData/UI/Prefabs/TitleScreen";
    /// <summary>
    /// Lies in the same folder as the entries of START_TEMPLATES but isn't one of them, so code
    /// that goes through that array doesn't reach this template.
    /// </summary>
    public const string MAIN_SCENE_UI = "LocalData/FieldElements/Prefabs/MainSceneUI";

    /// <summary>
    /// The entries of this group lie directly in "/Panels". The shops for resources, gems and items
    /// are in the subfolder "/Panels/Shop", and the one for prizes is in "/Panels/PrizeShop".
    /// </summary>
    public const string SHOP_MENU = PATH + "/Panels/ShopMenu";
    public const string CARD_OVERALL_MENU = PATH + "/Panels/CardOverallMenu";
    public const string CARD_SELECT_MENU = PATH + "/Panels/CardSelectMenu";
    public const string SIDESTORY_SELECT_MENU = PATH + "/Panels/SideStorySelectMenu";
    /// <summary>
    /// The constant speaks of an item box, but the template is named after evolution materials.
    /// ITEM_BOX_MATERIAL_SCROLL_ITEM below has the same difference, so search for both terms when
    /// either is changed.
    /// </summary>
    public const string ITEM_BOX_SELECT_MENU = PATH + "/Panels/EvolutionMaterialSelectMenu";
    public const string CARD_MULTI_SELECT_MENU = PATH + "/Panels/CardMultiSelectMenu";
    public const string SELECT_COMBINE_MAT_MENU = PATH + "/Panels/SelectCombineMaterialCardMenu";
    public const string SELECT_LIMIT_BREAK_MAT_MENU = PATH + "/Panels/SelectLimitBreakMaterialCardMenu";
    public const string SELECT_SELL_CARD_MENU = PATH + "/Panels/SelectSellCardMenu";
    public const string SELECT_REINFORCEMENT_CARD_MENU = PATH + "/Panels/SelectReinforcementCardMenu";
    public const string SELL_CARD_CONFIRM_MENU = PATH + "/Panels/SellCardConfirmMenu";
    /// <summary>
    /// CARD_TYPE_DETAILS_MENU in the next line is a different template. The names differ by one
    /// word only, and because both are strings, the compiler doesn't notice if they are confused.
    /// </summary>
    public const string CARD_DETAILS_MENU = PATH + "/Panels/CardDetailsMenu";
    public const string CARD_TYPE_DETAILS_MENU = PATH + "/Panels/CardTypeDetailsMenu";
    public const string CARD_SORT_MENU = PATH + "/Panels/CardSortMenu";
    public const string CARD_COMBINE_MENU = PATH + "/Panels/CardCombineMenu";
    public const string CARD_LIMIT_BREAK_MENU = PATH + "/Panels/CardLimitBreakMenu";
    public const string CARD_SPECIAL_ATTACK_ICON = PATH + "/Panels/CardSpecialAttackIcon";
    /// <summary>
    /// MENU in the name doesn't tell the kind of template: this path ends in "Dialog", while that
    /// of SELL_CARD_CONFIRM_MENU ends in "Menu".
    /// </summary>
    public const string CONSUMPTION_CARD_CONFIRM_MENU = PATH + "/Panels/ConsumptionCardConfirmDialog";
    public const string TEAM_EDIT_MENU = PATH + "/Panels/TeamEditMenu";
    /// <summary>
    /// BATTLE_TEAM_CARD_GRID has its own template, so a change to the template of this grid doesn't
    /// reach the one for battles.
    /// </summary>
    public const string TEAM_CARD_GRID = PATH + "/Panels/TeamCardGrid";
    public const string BATTLE_TEAM_CARD_GRID = PATH + "/Panels/BattleTeamCardGrid";
    public const string MESSAGE_MENU = PATH + "/Panels/MessageMenu";
    public const string USER_POPUP_MENU = PATH + "/Panels/UserPopupMenu";
    public const string TERMS_OF_CONFIRM_AGREE_DISAGREE = PATH + "/Panels/TermsOfConfirm_AgreeDisagree";
    public const string NEWS_DETAIL = PATH + "/Panels/NewsDetailDialog";
    public const string SPELL_DETAILS_MENU = PATH + "/Panels/SpellDetailsMenu";
    public const string SUB_TUTORIAL_SUMMARY = PATH + "/Panels/SubTutorialSummary";
    public const string MESSAGE_DIALOG_INCLUDE_ICON_LABEL = PATH + "/Panels/MessageDialogIncludeIconLabel";
    public const string ITEM_GET_DIALOG = PATH + "/Panels/ItemGetDialog";
    public const string INPUT_BOX = PATH + "/Panels/InputBox";
    /// <summary>
    /// The panel is directly in "/Panels", but its scroll area, POPUP_CARD_BOX_SCROLL, is in
    /// "/Panels/CardBox". The constants also begin differently: POPUPWINDOW_ here and POPUP_ there.
    /// </summary>
    public const string POPUPWINDOW_CARD_BOX = PATH + "/Panels/PopupCardBox";
    public const string BUILDING_SHOP_MENU = PATH + "/Panels/BuildingShop";
    public const string BUILDING_SHOP_ITEM_GRID = PATH + "/Panels/BuildingShopItemGrid";
    public const string BUILDING_SHOP_ITEM_DETAILS = PATH + "/Panels/BuildingShopItemDetail";
    /// <summary>
    /// The paths of this pair use an underscore and a lower-case word, "Rank_up" and "Rank_down".
    /// They can't be derived from the names of the constants or from the style of their neighbours.
    /// Other rank panels are in "/Panels/Rank".
    /// </summary>
    public const string RANK_UP = PATH + "/Panels/Rank_up";
    public const string RANK_DOWN = PATH + "/Panels/Rank_down";
    public const string EVOLUTION_RESULT = PATH + "/Panels/CardEvolutionResult";
    public const string AREA_SELECTION_MENU = PATH + "/Panels/AreaSelectionMenu";
    public const string STAGE_SELECTION_MAP = PATH + "/Panels/StageSelectionMap";
    public const string STAGE_SELECTION_MENU = PATH + "/Panels/StageSelectionMenu";
    public const string STAGE_SELECTION_GRID = PATH + "/Panels/StageSelectionGrid";
    public const string CARDDROP_RESULT = PATH + "/Panels/CardDropResult";
    public const string NOW_DOWNLOADING = PATH + "/Panels/NowDownloading";
    /// <summary>
    /// The three navigation templates are directly in "/Panels", although most other tutorial
    /// templates are in "/Panels/Tutorial". Moving that folder doesn't include them.
    /// </summary>
    public const string TUTORIAL_NAVI_LEFT_UI = PATH + "/Panels/TutorialNavigationLeft";
    public const string TUTORIAL_NAVI_RIGHT_UI = PATH + "/Panels/TutorialNavigationRight";
    public const string TUTORIAL_NAVI_CHARA_UI = PATH + "/Panels/TutorialNavigationChara";
    /// <summary>
    /// Despite the prefix EFFECT_, this lies below PATH and not in the folder of EFFECT_PATH.
    /// </summary>
    public const string EFFECT_CARD_COMBINE_RESULT = PATH + "/Panels/CardCombineResult";
    public const string VIEW_UI_ROOT = PATH + "/Panels/ViewUIRoot";
    /// <summary>
    /// The confirmation and the result are separate templates, as are CARD_LIMIT_BREAK_MENU and
    /// SELECT_LIMIT_BREAK_MAT_MENU above. A change to the limit break screens has to consider all
    /// of these paths.
    /// </summary>
    public const string LIMIT_BREAK_CONFIRM = PATH + "/Panels/CardLimitBreakConfirm";
    public const string LIMIT_BREAK_RESULT = PATH + "/Panels/CardLimitBreakResult";
    public const string STAGE_CLEAR_RANKING_HEADER = PATH + "/Panels/StageClearTimeRankingHeader";
    public const string STAGE_CLEAR_RANKING_PRIZE = PATH + "/Panels/StageClearTimeRankingPrize";

    /// <summary>
    /// Most templates of this group are in "/Panels/ScrollElements", apart from the lists that show
    /// them. The lists are often in a folder of their own: for example, NEWS_SCROLL is in
    /// "/Panels/News", while NEWS_SCROLL_ITEM is here. When a feature is moved or renamed, look in
    /// both places.
    /// </summary>
    public const string CARD_MULTI_SELECT_LABEL = PATH + "/Panels/ScrollElements/MultiSelectionLabel";
    public const string CARD_SINGLE_SELECT_LABEL = PATH + "/Panels/ScrollElements/SingleSelectionLabel";
    public const string BARRACK_PRODUCER_SCROLL_ITEM = PATH + "/Panels/ScrollElements/BarrackProducerScrollItem";
    public const string NEWS_SCROLL_ITEM = PATH + "/Panels/ScrollElements/NewsScrollItem";
    public const string TEAM_SCROLL_ITEM = PATH + "/Panels/ScrollElements/TeamEditScrollItem";
    /// <summary>
    /// The first of a family of templates whose names add a suffix to "SquareCardScrollItem". The
    /// suffixes can be combined: "_CardBox" and "_DelayLoad" give
    /// "SquareCardScrollItem_CardBox_DelayLoad". Each combination in use has its own constant and
    /// isn't put together at run time here.
    /// </summary>
    public const string CARD_SCROLL_ITEM = PATH + "/Panels/ScrollElements/SquareCardScrollItem";
    /// <summary>
    /// The constant ends in DEALY, the ones for the card box and the materials in DELAY, and all
    /// three paths in "_DelayLoad". To find all variants, search for the path suffix.
    /// </summary>
    public const string CARD_SCROLL_ITEM_DEALY = PATH + "/Panels/ScrollElements/SquareCardScrollItem_DelayLoad";
    public const string CARD_BOX_CARD_SCROLL_ITEM = PATH + "/Panels/ScrollElements/SquareCardScrollItem_CardBox";
    public const string CARD_BOX_CARD_SCROLL_ITEM_DELAY = PATH + "/Panels/ScrollElements/SquareCardScrollItem_CardBox_DelayLoad";
    /// <summary>
    /// Blank and locked places of the card box have templates of their own, so a change in the size
    /// of the card item affects four paths with "_CardBox", not one.
    /// </summary>
    public const string CARD_BOX_CARD_SCROLL_ITEM_BLANK = PATH + "/Panels/ScrollElements/SquareCardScrollItem_CardBox_Blank";
    public const string CARD_BOX_CARD_SCROLL_ITEM_LOCK = PATH + "/Panels/ScrollElements/SquareCardScrollItem_CardBox_Lock";
    /// <summary>
    /// The normal and the big item are separate templates. The battle uses the word "Spell" in its
    /// path instead: see MAGIC_SELECT_ITEM.
    /// </summary>
    public const string MAGIC_SCROLL_ITEM = PATH + "/Panels/ScrollElements/MagicScrollItem";
    public const string MAGIC_SCROLL_ITEM_BIG = PATH + "/Panels/ScrollElements/MagicScrollItemBig";
    /// <summary>
    /// Belongs to the family of "SquareCardScrollItem", although the constant names a material and
    /// not a card. A search for "SquareCardScrollItem" in the paths also finds this one and its
    /// delayed variant.
    /// </summary>
    public const string ITEM_BOX_MATERIAL_SCROLL_ITEM = PATH + "/Panels/ScrollElements/SquareCardScrollItem_EvolutionMaterial";
    public const string ITEM_BOX_MATERIAL_SCROLL_ITEM_DELAY = PATH + "/Panels/ScrollElements/SquareCardScrollItem_EvolutionMaterial_DelayLoad";
    /// <summary>
    /// This and the next constant stand among the scroll items, but their paths leave out
    /// "/ScrollElements" and lie directly in "/Panels".
    /// </summary>
    public const string REWARD = PATH + "/Panels/Reward";
    public const string CHAPTER_FEAST = PATH + "/Panels/ChapterFeast";
    /// <summary>
    /// Items and cards have separate templates, which differ only in the last part of the path,
    /// "_Item" or "_Card". The caller must choose the constant that fits the kind of content.
    /// </summary>
    public const string ITEM_CONTANT_SCROLL_ITEM = PATH + "/Panels/ScrollElements/ItemContantScrollItem_Item";
    public const string ITEM_CONTANT_SCROLL_CARD = PATH + "/Panels/ScrollElements/ItemContantScrollItem_Card";
    public const string APPEAL_BANNER_SCROLL_ITEM = PATH + "/Panels/ScrollElements/AppealBanner_ScrollItem";
    /// <summary>
    /// The name of the constant begins with GUITEXTURE, the template with "UITexture", so a search
    /// for the whole constant name doesn't find the template.
    /// </summary>
    public const string GUITEXTURE_SCROLL_ITEM = PATH + "/Panels/ScrollElements/UITextureScrollItem";
    /// <summary>
    /// The three kinds of entries for the attack menu have separate templates. Only the score event
    /// is named differently in its path, which says just "EventStage". The menus themselves are in
    /// "/Panels/Battle".
    /// </summary>
    public const string ATTACK_MENU_SCROLL_ITEM_LIMITED = PATH + "/Panels/ScrollElements/AttackMenu_LimitedStageScrollItem";
    public const string ATTACK_MENU_SCROLL_ITEM_SCORE_EVENT = PATH + "/Panels/ScrollElements/AttackMenu_EventStageScrollItem";
    public const string ATTACK_MENU_SCROLL_ITEM_CLEARTIME = PATH + "/Panels/ScrollElements/AttackMenu_ClearTimeRankingPrizeScrollItem";
    public const string AREA_SCROLL_ITEM = PATH + "/Panels/ScrollElements/AreaScrollItem";
    public const string STAGE_SCROLL_ITEM = PATH + "/Panels/ScrollElements/StageScrollItem";
    public const string EVOLUTION_LABORATORY_SCROLL_ITEM = PATH + "/Panels/ScrollElements/EvolutionLaboratoryScrollItem";
    public const string BUBBLE_ITEM = PATH + "/Panels/ScrollElements/BubbleItem";
    public const string STORY_SCROLL_ITEM = PATH + "/Panels/ScrollElements/StoryScrollItem";
    public const string INFO_IMAGE_SCROLL_ITEM = PATH + "/Panels/ScrollElements/InfoImageScrollItem";
    public const string TUTORIAL_INFO_IMAGE_SCROLL_ITEM = PATH + "/Panels/ScrollElements/TutorialInfoImageScrollItem";
    public const string DIRECT_MESSAGE_SCROLL_ITEM = PATH + "/Panels/ScrollElements/DirectMessageScrollItem";
    public const string FRIEND_REQUEST_SCROLL_ITEM = PATH + "/Panels/ScrollElements/FriendRequestScrollItem";
    public const string SUPPORT_MESSAGE_SCROLL_ITEM = PATH + "/Panels/ScrollElements/SupportMessageScrollItem";
    public const string SCORE_EVENT_BATTLE_CONFIRM_SCROLL_ITEM_SPECIAL_CARD = PATH + "/Panels/ScrollElements/ScoreEvent_SpecialCardScrollItem";
    /// <summary>
    /// Another member of the family of "SquareCardScrollItem", with the suffix
    /// "_AddonParts_SpecialIcon". Its neighbours for the score event are based on "ScoreEvent_"
    /// instead.
    /// </summary>
    public const string SCORE_EVENT_BATTLE_CONFIRM_SCROLL_ITEM_ADDON = PATH + "/Panels/ScrollElements/SquareCardScrollItem_AddonParts_SpecialIcon";
    public const string SCORE_EVENT_SCROLL_ITEM_SPECIAL_CARD_INFO = PATH + "/Panels/ScrollElements/ScoreEvent_SpecialCardInfoScrollItem";
    /// <summary>
    /// The item for the list in SCORE_EVENT_SELECT_USE_ITEM_POPUP, judging by the shared
    /// "SelectUseItem"; the popup is in "/Panels/ScoreEvent", so the two paths have only PATH and
    /// "/Panels" in common.
    /// </summary>
    public const string SCORE_EVENT_SCROLL_ITEM_SELECT_USE_ITEM = PATH + "/Panels/ScrollElements/ScoreEvent_SelectUseItemScrollItem";
    public const string RAIDBOSS_EVENT_STRATEGY_PLANNING_ITEM_SCROLL = PATH + "/Panels/ScrollElements/RaidBossEvent_StrategyPlanningItemScrollItem";

    /// <summary>
    /// "/GroupButtons" is a folder beside "/Panels", not inside it. Code that adds a button here
    /// must not insert "/Panels", or the path leads elsewhere.
    /// </summary>
    public const string GROUP_BUTTONS_INFO = PATH + "/GroupButtons/InfoButton";
    public const string GROUP_BUTTONS_UPGRADE = PATH + "/GroupButtons/UpgradeButton";
    public const string GROUP_BUTTONS_UPGRADE_ALL = PATH + "/GroupButtons/UpgradeAllButton";
    public const string GROUP_BUTTONS_BALLISTA = PATH + "/GroupButtons/BallistaButton";
    public const string GROUP_BUTTONS_BARRACK = PATH + "/GroupButtons/BarrackButton";
    /// <summary>
    /// The path has the short form "MagicLabo", while the dialog MAGIC_LABO_DIALOG has
    /// "MagicLaboratory" in its path. A search for one form in the paths misses the other.
    /// </summary>
    public const string GROUP_BUTTONS_MAGIC_LABO = PATH + "/GroupButtons/MagicLaboButton";
    public const string GROUP_BUTTONS_COLLECT_GOLD = PATH + "/GroupButtons/CollectGoldButton";
    public const string GROUP_BUTTONS_COLLECT_WHEAT = PATH + "/GroupButtons/CollectWheatButton";
    public const string GROUP_BUTTONS_COLLECT_MILK = PATH + "/GroupButtons/CollectMilkButton";
    public const string GROUP_BUTTONS_FINISH_UPGRADE = PATH + "/GroupButtons/FinishUpgradeButton";
    public const string GROUP_BUTTONS_CANCEL_UPGRADE = PATH + "/GroupButtons/CancelUpgradeButton";
    public const string GROUP_BUTTONS_RESEARCH_UNIT = PATH + "/GroupButtons/ResearchUnitButton";
    public const string GROUP_BUTTONS_DESTROY_MAPELEMENT = PATH + "/GroupButtons/DestroyMapElementButton";
    public const string GROUP_BUTTONS_WALL_MULTI_SELECT = PATH + "/GroupButtons/WallMultiSelectButton";
    public const string GROUP_BUTTONS_WALL_ROTATE = PATH + "/GroupButtons/WallRotateButton";
    public const string GROUP_BUTTONS_CHANGE_ELEMENT = PATH + "/GroupButtons/ChangeElementButton";
    public const string GROUP_BUTTONS_CHANGE_TARGET = PATH + "/GroupButtons/ChangeTargetButton";
    public const string GROUP_BUTTONS_SET_RESOURCES = PATH + "/GroupButtons/SetResourcesButton";
    public const string GROUP_BUTTONS_REMOVE_OBSTACLE = PATH + "/GroupButtons/RemoveObstacleButton";
    public const string GROUP_BUTTONS_REMOVE_DECORATION = PATH + "/GroupButtons/RemoveDecorationButton";
    public const string GROUP_BUTTONS_REQUEST_UNITS = PATH + "/GroupButtons/RequestUnitsButton";
    public const string GROUP_BUTTONS_BOOST = PATH + "/GroupButtons/BoostButton";
    public const string GROUP_BUTTONS_BOOST_ALL = PATH + "/GroupButtons/BoostAllButton";
    public const string GROUP_BUTTONS_ROTATE = PATH + "/GroupButtons/RotateButton";
    /// <summary>
    /// Lies with the normal group buttons, although it is named after debugging and the cheating
    /// buttons are in "UI/Debug". Excluding that folder doesn't exclude this button.
    /// </summary>
    public const string GROUP_BUTTONS_HITBOX_DEBUG = PATH + "/GroupButtons/HitboxDebugButton";

    public const string TOURNAMENT_MAIN = PATH + "/Panels/Tournament/TournamentMain";
    public const string TOURNAMENT_SUMMARY = PATH + "/Panels/Tournament/TournamentSummary";
    public const string TOURNAMENT_PRIZE = PATH + "/Panels/Tournament/TournamentPrize";
    /// <summary>
    /// Comes from "/Panels/Ranking", unlike its neighbours. TOURNAMENT_PRIZE_SCROLL in the next
    /// line is a separate template in the folder of the tournament.
    /// </summary>
    public const string PRIZE_SCROLL = PATH + "/Panels/Ranking/PrizeScroll";
    public const string TOURNAMENT_PRIZE_SCROLL = PATH + "/Panels/Tournament/TournamentPrizeScroll";
    /// <summary>
    /// The prizes of a tournament have three levels with a template each: the scroll area, an item
    /// and a child of an item. The score event repeats the same three levels with its own
    /// templates.
    /// </summary>
    public const string TOURNAMENT_PRIZE_SCROLL_ITEM = PATH + "/Panels/Tournament/TournamentPrizeScrollItem";
    public const string TOURNAMENT_PRIZE_SCROLL_ITEM_CHILD = PATH + "/Panels/Tournament/TournamentPrizeScrollItemChild";
    public const string TOURNAMENT_BATTLE_CONFIRM = PATH + "/Panels/Tournament/TournamentBattleConfirm";
    public const string TOURNAMENT_CLASS = PATH + "/Panels/Tournament/TournamentClass";
    public const string TOURNAMENT_CLASS_SCROLL = PATH + "/Panels/Tournament/TournamentClassScroll";
    public const string TOURNAMENT_CLASS_SCROLL_ITEM = PATH + "/Panels/Tournament/TournamentClassScrollItem";
    public const string TOURNAMENT_RESULT = PATH + "/Panels/Tournament/TournamentResult";
    public const string TOURNAMENT_CLASS_CHANGE = PATH + "/Panels/Tournament/TournamentClassChange";
    public const string TOURNAMENT_HISTORY = PATH + "/Panels/Tournament/TournamentHistory";
    public const string TOURNAMENT_HISTORY_SCROLL = PATH + "/Panels/Tournament/TournamentHistoryScroll";
    public const string TOURNAMENT_HISTORY_SCROLL_ITEM = PATH + "/Panels/Tournament/TournamentHistoryScrollItem";
    public const string TOURNAMENT_SEASON_PRIZE = PATH + "/Panels/Tournament/TournamentSeasonPrize";
    public const string TOURNAMENT_SEASON_RESULT = PATH + "/Panels/Tournament/TournamentSeasonResult";
    public const string TOURNAMENT_SETTING = PATH + "/Panels/Tournament/TournamentSetting";
    /// <summary>
    /// The folder and the template are both called "Ranking". The tournament has its own main panel
    /// in the next line, while the scroll area and items that follow are in the folder "Ranking"
    /// again.
    /// </summary>
    public const string RANKING_MAIN = PATH + "/Panels/Ranking/Ranking";
    public const string TOURNAMENT_RANKING_MAIN = PATH + "/Panels/Tournament/TournamentSeasonRanking";
    public const string RANKING_SCROLL = PATH + "/Panels/Ranking/RankingScroll";
    public const string RANKING_SCROLL_ITEM = PATH + "/Panels/Ranking/RankingScrollItem";
    public const string RANKING_SCROLL_ITEM_ELLIPSIS = PATH + "/Panels/Ranking/RankingScrollItemEllipsis";
    /// <summary>
    /// Lies in the folder of the tournament, but the main panel and the items of this lobby are in
    /// "/Panels/RaidBossEvent". Whoever moves the lobby must change both folders.
    /// </summary>
    public const string RAIDBOSS_LOBBY_SCROLL = PATH + "/Panels/Tournament/RaidBossLobbyScroll";

    /// <summary>
    /// The constant says MAGIC, the template "SquareSpellItem". It is also separate from
    /// MAGIC_SCROLL_ITEM, which is in "/Panels/ScrollElements".
    /// </summary>
    public const string MAGIC_SELECT_ITEM = PATH + "/Panels/Battle/SquareSpellItem";
    public const string CARD_SELECT_ITEM = PATH + "/Panels/Battle/SquareCardItem";
    public const string BATTLE_MAIN_SCREEN = PATH + "/Panels/Battle/BattleMain";
    public const string REPLAY_MAIN_SCREEN = PATH + "/Panels/Battle/ReplayMain";
    public const string BATTLE_RESULT_SCREEN = PATH + "/Panels/Battle/BattleResult";
    public const string ATTACK_MENU_SELECT_NORMAL = PATH + "/Panels/Battle/AttackMenu";
    public const string ATTACK_MENU_SELECT_EVENT = PATH + "/Panels/Battle/AttackMenu_Event";
    public const string HQ_DESTROYED = PATH + "/Panels/Battle/HQDestroyed";
    public const string SELECT_BATTLE_BASE = PATH + "/Panels/Battle/SelectBattlePlayerBase";
    public const string SELECT_BATTLE_BASE_HEADER = PATH + "/Panels/Battle/SelectBattlePlayerBaseHeader";
    /// <summary>
    /// Lies in "/Panels/Battle", although most templates for materials are in
    /// "/Panels/EvolutionMaterial". The item in the next line is in the same folder as this menu.
    /// </summary>
    public const string SELECT_EVOLUTION_MATERIAL_TYPE_MENU = PATH + "/Panels/Battle/SelectEvolutionMaterialType";
    public const string SELECT_EVOLUTION_MATERIAL_TYPE_ITEM = PATH + "/Panels/Battle/SelectEvolutionMaterialTypeItem";
    public const string SELECT_BATTLE_PLAYER_MENU = PATH + "/Panels/Battle/SelectBattlePlayer";
    public const string SELECT_BATTLE_PLAYER_GRID = PATH + "/Panels/Battle/SelectBattlePlayerGrid";
    public const string SELECT_BATTLE_PLAYER_ITEM = PATH + "/Panels/Battle/SelectBattlePlayerItem";
    /// <summary>
    /// Rewards have a special template for cards and one without a suffix for everything else. The
    /// results below differ: both of their paths have a suffix, "_Card" or "_Resource", so
    /// "SquareBattleResult" alone isn't the path of either.
    /// </summary>
    public const string BATTLE_REWARD_ITEM_CARD = PATH + "/Panels/Battle/SquareRewardItem_Card";
    public const string BATTLE_REWARD_ITEM_ELSE = PATH + "/Panels/Battle/SquareRewardItem";
    public const string BATTLE_RESULT_ITEM_CARD = PATH + "/Panels/Battle/SquareBattleResult_Card";
    public const string BATTLE_RESULT_ITEM_RESOURCE = PATH + "/Panels/Battle/SquareBattleResult_Resource";

    /// <summary>
    /// Many names of this group match those of the tournament, such as the prizes and classes, but
    /// the paths lead to separate templates in "/Panels/League". A change to the look of one must
    /// be repeated for the other. The ranking has its own scroll area and item here, too, instead
    /// of those in "/Panels/Ranking".
    /// </summary>
    public const string LEAGUE_MAIN = PATH + "/Panels/League/LeagueMain";
    public const string LEAGUE_DETAIL_BASE = PATH + "/Panels/League/LeagueDetailHeader";
    public const string LEAGUE_SUMMARY = PATH + "/Panels/League/LeagueSummary";
    public const string LEAGUE_SUMMARY_SCROLL_ITEM = PATH + "/Panels/League/LeagueSummaryScrollItem";
    public const string LEAGUE_PRIZE = PATH + "/Panels/League/LeaguePrize";
    public const string LEAGUE_PRIZE_SCROLL = PATH + "/Panels/League/LeaguePrizeScroll";
    public const string LEAGUE_PRIZE_SCROLL_ITEM = PATH + "/Panels/League/LeaguePrizeScrollItem";
    public const string LEAGUE_RANKING = PATH + "/Panels/League/LeagueRanking";
    public const string LEAGUE_RANKING_SCROLL = PATH + "/Panels/League/LeagueRankingScroll";
    public const string LEAGUE_RANKING_SCROLL_ITEM = PATH + "/Panels/League/LeagueRankingScrollItem";
    public const string LEAGUE_BATTLE_CONFIRM = PATH + "/Panels/League/LeagueBattleConfirm";
    public const string LEAGUE_BATTLE_CONFIRM_SCROLL = PATH + "/Panels/League/LeagueBattleConfirmScroll";
    public const string LEAGUE_CLASS = PATH + "/Panels/League/LeagueClass";
    public const string LEAGUE_CLASS_SCROLL = PATH + "/Panels/League/LeagueClassScroll";
    public const string LEAGUE_CLASS_SCROLL_ITEM = PATH + "/Panels/League/LeagueClassScrollItem";
    public const string LEAGUE_RESULT = PATH + "/Panels/League/LeagueResult";
    public const string LEAGUE_RESULT_SCROLL = PATH + "/Panels/League/LeagueResultScroll";
    public const string LEAGUE_CLASS_CHANGE = PATH + "/Panels/League/LeagueClassChange";
    public const string LEAGUE_HISTORY_SCROLL_ITEM = PATH + "/Panels/League/LeagueHistoryScrollItem";

    public const string TUTORIAL_SUMMARY_MENU = PATH + "/Panels/Tutorial/TutorialSummaryMenu";
    public const string TUTORIAL_ARROW = PATH + "/Panels/Tutorial/Tutorial_Arrow";
    public const string TUTORIAL_ARROW_SMALL = PATH + "/Panels/Tutorial/Tutorial_Arrow_mini";
    public const string TUTORIAL_ARROW_FIELD = PATH + "/Panels/Tutorial/Tutorial_Arrow_Field";
    /// <summary>
    /// The name is spelled TUTRIAL, so neither a search nor code completion for TUTORIAL_ finds it.
    /// The path has the usual spelling.
    /// </summary>
    public const string TUTRIAL_ANIMATION = PATH + "/Panels/Tutorial/TutorialAnimation";
    /// <summary>
    /// The three gestures are written in lower case, "Tutorial_finger_tap", but the plain finger
    /// further below is "Tutorial_Finger". Take the case from the constants instead of building
    /// such a path from parts.
    /// </summary>
    public const string TUTORIAL_FINGER_TAP = PATH + "/Panels/Tutorial/Tutorial_finger_tap";
    public const string TUTORIAL_FINGER_HOLD = PATH + "/Panels/Tutorial/Tutorial_finger_hold";
    public const string TUTORIAL_FINGER_PINCH = PATH + "/Panels/Tutorial/Tutorial_finger_pinch";
    /// <summary>
    /// One of several templates that end in "_Emphasize", although their constants speak of a
    /// border, an area or a highlight. Search for that suffix to find all of them.
    /// </summary>
    public const string TUTORIAL_UNITS_BORDER = PATH + "/Panels/Tutorial/Tutorial_Unit_Emphasize";
    /// <summary>
    /// The name is general, but the template belongs to the folder of the tutorial and moves with
    /// it.
    /// </summary>
    public const string FADER = PATH + "/Panels/Tutorial/Fader";
    public const string TUTORIAL_FINGER = PATH + "/Panels/Tutorial/Tutorial_Finger";
    public const string TUTORIAL_FIELD_AREA = PATH + "/Panels/Tutorial/Tutorial_Area_Emphasize";
    public const string TUTORIAL_BUTTON = PATH + "/Panels/Tutorial/Tutorial_Button";
    public const string TUTORIAL_SKILL_HIGHLIGHT = PATH + "/Panels/Tutorial/Tutorial_Skillgauge_Emphasize";
    /// <summary>
    /// COST in the name corresponds to "SkillPowerIcon" in the path, and SKILL in the line above to
    /// "Skillgauge". Don't confuse the two: both paths begin with "Tutorial_Skill".
    /// </summary>
    public const string TUTORIAL_COST_HIGHLIGHT = PATH + "/Panels/Tutorial/Tutorial_SkillPowerIcon_Emphasize";
    public const string TUTORIAL_FLICK = PATH + "/Panels/Tutorial/Tutorial_UNIT_FLICK";
    public const string TUTORIAL_REWARD_GEM = PATH + "/Panels/Tutorial/TutorialRewardGem";
    public const string TUTORIAL_REWARD_CARD_SINGLE = PATH + "/Panels/Tutorial/TutorialRewardCardSingle";
    public const string TUTORIAL_PART_BUTTONS = PATH + "/Panels/Tutorial/TutorialPartButtons";

    public const string GENERAL_MENU = PATH + "/Panels/General/GeneralMenu";
    public const string GENERAL_SCROLL_ITEM = PATH + "/Panels/General/GeneralScrollItem";
    public const string GENERAL_ABILITY_MENU = PATH + "/Panels/General/GeneralAbilityMenu";
    public const string GENERAL_ABILITY_SCROLL = PATH + "/Panels/General/GeneralAbilityScroll";
    public const string GENERAL_HQ_GEOMETRY = PATH + "/Panels/General/GeneralHqGeometry";
    public const string GENERAL_ABILITY_ICON = PATH + "/Panels/General/GeneralAbilityIcon";
    public const string GENERAL_PASSIVE_ABILITY_SCROLL = PATH + "/Panels/General/GeneralPassiveAbilityScroll";
    /// <summary>
    /// A variant for teams with its own template. Changes to GENERAL_PASSIVE_ABILITY_SCROLL don't
    /// appear in it by themselves, as far as these paths are concerned.
    /// </summary>
    public const string GENERAL_PASSIVE_ABILITY_SCROLL_FOR_TEAM = PATH + "/Panels/General/GeneralPassiveAbilityScroll_ForTeam";
    public const string GENERAL_ABILITY_EQUIP_DIALOG = PATH + "/Panels/General/GeneralAbilityEquipDialog";
    public const string GENERAL_ABILITY_UNLOCK_DIALOG = PATH + "/Panels/General/GeneralAbilityUnlockDialog";
    public const string GENERAL_ABILITY_LEVEL_UP_DIALOG = PATH + "/Panels/General/GeneralAbilityLevelUpDialog";
    public const string GENERAL_LEVEL_UP_DIALOG = PATH + "/Panels/General/GeneralLevelUpDialog";
    public const string GENERAL_SELECT_DIALOG = PATH + "/Panels/General/SelectGeneral";
    public const string GENERAL_UNLOCK = PATH + "/Panels/General/GeneralUnlock";
    /// <summary>
    /// A format string whose last part is chosen by the caller: the argument 2 gives
    /// "UI/Prefabs/Statics/MainScene/Panels/General/GeneralUnlockName_2". The compiler inserts PATH
    /// before the formatting, so PATH must not contain braces, or string.Format would read them as
    /// placeholders or throw an exception.
    /// </summary>
    public const string GENERAL_UNLOCK_NAME = PATH + "/Panels/General/GeneralUnlockName_{0}";
    public const string GENERAL_UNLOCK_CONFIRM = PATH + "/Panels/General/GeneralUnlockConfirm";
    /// <summary>
    /// The constant names training points, but the path says "GeneralResource", where "General" is
    /// the same word as in the folder.
    /// </summary>
    public const string GENERAL_NEED_MORE_TRAINING_POINT = PATH + "/Panels/General/NeedMoreGeneralResourceDialog";

    /// <summary>
    /// All templates of this group are in the subfolder "NonNGUICoordinateSystem" of
    /// "/Panels/Build". The subfolder is written out in each line, so moving it means changing the
    /// whole group.
    /// </summary>
    public const string BUILD_TIME_GAUGE = PATH + "/Panels/Build/NonNGUICoordinateSystem/BuildTimeGauge";
    public const string BUILD_TIME_NO_GAUGE = PATH + "/Panels/Build/NonNGUICoordinateSystem/BuildTimeNoGauge";
    public const string UNIT_TIME_GAUGE = PATH + "/Panels/Build/NonNGUICoordinateSystem/UnitTimeGauge";
    public const string COLLECT_GOLD_HOVER_BUTTON = PATH + "/Panels/Build/NonNGUICoordinateSystem/CollectGoldHoverButton";
    public const string COLLECT_WHEAT_HOVER_BUTTON = PATH + "/Panels/Build/NonNGUICoordinateSystem/CollectWheatHoverButton";
    public const string COLLECT_MILK_HOVER_BUTTON = PATH + "/Panels/Build/NonNGUICoordinateSystem/CollectMilkHoverButton";
    public const string COLLECT_RESOURCE_LABEL = PATH + "/Panels/Build/NonNGUICoordinateSystem/CollectResourceLabel";
    public const string PURCHASE_BUILDING_HOVER_BUTTON = PATH + "/Panels/Build/NonNGUICoordinateSystem/PurchaseBuildingHoverButton";
    public const string END_EVOLUTION_HOVER_BUTTON = PATH + "/Panels/Build/NonNGUICoordinateSystem/EndEvolutionHoverButton";
    public const string BARRACK_UNIT_HOVER_VIEW = PATH + "/Panels/Build/NonNGUICoordinateSystem/BarrackUnitHoverView";
    public const string NOTIFICATION_HOVERVIEW = PATH + "/Panels/Build/NonNGUICoordinateSystem/NotificationHoverView";
    public const string SKILL_POWER_ICON_HOVERVIEW = PATH + "/Panels/Build/NonNGUICoordinateSystem/SkillPowerIconHoverview";
    /// <summary>
    /// Not simply the previous path with a 2 at the end: this one has "HoverView" with a capital V,
    /// the previous one "Hoverview". Building one path from the other would give a different
    /// string.
    /// </summary>
    public const string SKILL_POWER_ICON_HOVERVIEW2 = PATH + "/Panels/Build/NonNGUICoordinateSystem/SkillPowerIconHoverView2";
    public const string SCORE_EVENT_BONUS_HOVERVIEW = PATH + "/Panels/Build/NonNGUICoordinateSystem/ScoreEventBonusHoverView";
    public const string DEPLOY_HQ_HOVER_BUTTON = PATH + "/Panels/Build/NonNGUICoordinateSystem/DeployHqHoverButton";

    public const string SCORE_EVENT_MAIN = PATH + "/Panels/ScoreEvent/ScoreEventMain";
    public const string SCORE_EVENT_BATTLE_CONFIRM = PATH + "/Panels/ScoreEvent/ScoreEventBattleConfirm";
    public const string SCORE_EVENT_COURSE_RESULT = PATH + "/Panels/ScoreEvent/ScoreEventCourseResult";
    public const string SCORE_EVENT_REPLAY_POPUP = PATH + "/Panels/ScoreEvent/ScoreEventReplay";
    public const string SCORE_EVENT_GOT_PRIZE_POPUP = PATH + "/Panels/ScoreEvent/ScoreEventGotPrizePopup";
    public const string SCORE_EVENT_PAY_COST_POPUP = PATH + "/Panels/ScoreEvent/ScoreEventPayCostPopup";
    public const string SCORE_EVENT_RECOVER_COST_POPUP = PATH + "/Panels/ScoreEvent/ScoreEventRecoverCostPopup";
    public const string SCORE_EVENT_GRADE_INFO_POPUP = PATH + "/Panels/ScoreEvent/ScoreEventGradeInfoPopup";
    /// <summary>
    /// The popup has the plural "SpecialCards" in its path, the constant and the scroll items in
    /// "/Panels/ScrollElements" the singular.
    /// </summary>
    public const string SCORE_EVENT_SPECIAL_CARD_POPUP = PATH + "/Panels/ScoreEvent/ScoreEventSpecialCardsPopup";
    public const string SCORE_EVENT_SELECT_USE_ITEM_POPUP = PATH + "/Panels/ScoreEvent/ScoreEventSelectUseItemPopup";
    public const string SCORE_EVENT_PRIZE_HEADER = PATH + "/Panels/ScoreEvent/ScoreEventPrizeHeader";
    public const string SCORE_EVENT_PRIZE = PATH + "/Panels/ScoreEvent/ScoreEventPrize";
    public const string SCORE_EVENT_PRIZE_SCROLL = PATH + "/Panels/ScoreEvent/ScoreEventPrizeScroll";
    public const string SCORE_EVENT_PRIZE_SCROLL_ITEM = PATH + "/Panels/ScoreEvent/ScoreEventPrizeScrollItem";
    public const string SCORE_EVENT_PRIZE_SCROLL_ITEM_CHILD = PATH + "/Panels/ScoreEvent/ScoreEventPrizeScrollItemChild";

    public const string RAIDBOSS_EVENT_MAIN = PATH + "/Panels/RaidBossEvent/RaidBossEventMain";
    public const string RAIDBOSS_EVENT_MAP = PATH + "/Panels/RaidBossEvent/RaidBossEventMap";
    public const string RAIDBOSS_EVENT_STAGE_RESULT = PATH + "/Panels/RaidBossEvent/RaidBossEventStageResult";
    public const string RAIDBOSS_EVENT_GRADE_INFO_POPUP = PATH + "/Panels/RaidBossEvent/RaidBossEventGradeInfoPopup";
    public const string RAIDBOSS_EVENT_PRIZE_HEADER = PATH + "/Panels/RaidBossEvent/RaidBossEventPrizeHeader";
    public const string RAIDBOSS_EVENT_STRATEGY_PLANNING_ITEMS_POPUP = PATH + "/Panels/RaidBossEvent/RaidBossEventStrategyPlanningItemsPopup";
    public const string RAIDBOSS_LOBBY_MAIN = PATH + "/Panels/RaidBossEvent/RaidBossLobby";
    public const string RAIDBOSS_LOBBY_SCROLL_ITEM = PATH + "/Panels/RaidBossEvent/RaidBossLobbyScrollItem";
    public const string RAIDBOSS_EVENT_BATTLE_HISTORY_POPUP = PATH + "/Panels/RaidBossEvent/RaidBossEventBattleHistoryPopup";
    /// <summary>
    /// The history is split into a popup, a scroll area and an item, and all three are in this
    /// folder. The items for planning the strategy are split differently: their popup is here, but
    /// their scroll item is in "/Panels/ScrollElements".
    /// </summary>
    public const string RAIDBOSS_EVENT_BATTLE_HISTORY_SCROLL = PATH + "/Panels/RaidBossEvent/RaidBossEventBattleHistoryScroll";
    public const string RAIDBOSS_EVENT_BATTLE_HISTORY_SCROLL_ITEM = PATH + "/Panels/RaidBossEvent/RaidBossEventBattleHistoryScrollItem";
    public const string RAIDBOSS_EVENT_BATTLE_RANKING_SCROLL_ITEM = PATH + "/Panels/RaidBossEvent/RaidBossEventBattleRankingScrollItem";
    /// <summary>
    /// The path ends in just "GetCard", so only the folder shows that it belongs to the raid boss
    /// event.
    /// </summary>
    public const string RAIDBOSS_EVENT_BATTLE_RESULT_GET_CARD = PATH + "/Panels/RaidBossEvent/GetCard";

    public const string PREMIUM_GACHA_MENU = PATH + "/Panels/Gacha/PremiumGachaMenu";
    public const string PREMIUM_GACHA_SCROLL_ITEM = PATH + "/Panels/Gacha/PremiumGachaScrollItem";
    public const string PREMIUM_GACHA_PLAY_BUTTON = PATH + "/Panels/Gacha/PremiumGachaPlayButton";
    public const string PREMIUM_GACHA_PLAY_BUTTON_MINI = PATH + "/Panels/Gacha/PremiumGachaPlayButtonMini";
    public const string PREMIUM_GACHA_PLAY_BUTTON_LABEL = PATH + "/Panels/Gacha/PremiumGachaPlayButtonLabel";
    public const string PREMIUM_GACHA_RESULT = PATH + "/Panels/Gacha/PremiumGachaResult";
    public const string PREMIUM_GACHA_RESULT_SCROLL = PATH + "/Panels/Gacha/PremiumGachaResultScroll";
    public const string PREMIUM_GACHA_DETAILS = PATH + "/Panels/Gacha/PremiumGachaDetails";
    public const string PREMIUM_GACHA_DETAILS_SCROLL = PATH + "/Panels/Gacha/PremiumGachaDetailsScroll";
    public const string PREMIUM_GACHA_DETAILS_SCROLL_ITEM = PATH + "/Panels/Gacha/PremiumGachaDetailsScrollItem";
    /// <summary>
    /// The scroll area of the details has two kinds of children with separate templates, items and
    /// headers. The scroll area of the results has no such constants in this group.
    /// </summary>
    public const string PREMIUM_GACHA_DETAILS_SCROLL_HEADER = PATH + "/Panels/Gacha/PremiumGachaDetailsScrollHeader";

    public const string MATERIAL_SELECT_ITEM = PATH + "/Panels/EvolutionMaterial/SquareEvolutionMaterialItem";
    public const string MATERIAL_DETAIL = PATH + "/Panels/EvolutionMaterial/EvolutionMaterialDetail";
    /// <summary>
    /// The buttons are separate from MATERIAL_DETAIL and come in three variants: for evolution
    /// materials, limit breaking materials and tickets for boosted battles. The prefix before
    /// "_Buttons" differs in each path, so the variant can't be chosen by a suffix.
    /// </summary>
    public const string MATERIAL_DETAIL_BUTTONS = PATH + "/Panels/EvolutionMaterial/EvolutionMaterialDetail_Buttons";
    public const string LIMIT_BREAKING_DETAIL_BUTTONS = PATH + "/Panels/EvolutionMaterial/LimitBreakingMaterialDetail_Buttons";
    public const string BOOST_BATTLE_TICKET_BUTTONS = PATH + "/Panels/EvolutionMaterial/BoostBattleTicketDetail_Buttons";
    public const string USE_ITEM_PUPUP = PATH + "/Panels/EvolutionMaterial/UseItemPopup";
    public const string USE_RESOUCE_RECOVERY_ITEM_PUPUP = PATH + "/Panels/EvolutionMaterial/UseResourceRecoveryItemPopup";
    public const string BOOST_BATTLE_MENU = PATH + "/Panels/EvolutionMaterial/BoostBattleMenu";
    public const string NEED_MATERIALS_DETAIL = PATH + "/Panels/EvolutionMaterial/NeedEvolutionMaterialsDetail";
    public const string SELECT_MATERIAL_CONFIRM = PATH + "/Panels/EvolutionMaterial/SelectMaterialConfirm";

    /// <summary>
    /// The suffix "_new" is part of the path and must be kept. The constants of this group say
    /// TIME_LINE, but their folder is called "Tweet".
    /// </summary>
    public const string TIME_LINE_MENU = PATH + "/Panels/Tweet/TimeLineMenu_new";
    public const string TIME_LINE_SCROLL = PATH + "/Panels/Tweet/TimeLineScroll";
    public const string TIME_LINE_SCROLL_ITEM = PATH + "/Panels/Tweet/TimeLineScrollItem";
    public const string TIME_LINE_REINF_SCROLL_ITEM = PATH + "/Panels/Tweet/TimeLineReinfScrollItem";
    public const string TIME_LINE_SHARE_REPLAY_SCROLL_ITEM = PATH + "/Panels/Tweet/TimeLineShareReplayScrollItem";
    public const string SELECT_TWEET_FRIEND_MENU = PATH + "/Panels/Tweet/SelectTweetFriendMenu";
    public const string SELECT_TWEET_FRIEND_SCROLL_ITEM = PATH + "/Panels/Tweet/SelectTweetFriendScrollItem";
    public const string INPUT_SHARE_REPLAY_POPUP = PATH + "/Panels/Tweet/InputShareReplayMessagePopup";
    public const string TIME_LINE_STAMP_SCROLL_ITEM = PATH + "/Panels/Tweet/TimeLineStampScrollItem";

    /// <summary>
    /// Two separate templates that differ only in the last letter. The names don't tell when to use
    /// which, so check the callers before exchanging them.
    /// </summary>
    public const string NEED_MORE_BUILDERS_A = PATH + "/Panels/Caution/NeedMoreBuildersDialogA";
    public const string NEED_MORE_BUILDERS_B = PATH + "/Panels/Caution/NeedMoreBuildersDialogB";
    public const string NOT_ENOUGH_GEMS_DIALOG = PATH + "/Panels/Caution/NotEnoughGemsDialog";
    public const string REQUEST_GEMS_DIALOG = PATH + "/Panels/Caution/RequestGemsDialog";
    public const string USE_GEMS_DIALOG = PATH + "/Panels/Caution/UseGemsDialog";
    public const string TEAM_HAS_ERROR = PATH + "/Panels/Caution/TeamHasErrorDialog";
    public const string FINISH_UPGRADE_DIALOG = PATH + "/Panels/Caution/FinishUpgradeDialog";

    public const string FRIEND_MENU = PATH + "/Panels/Friend/FriendMenu";
    public const string SEARCH_FRIEND_MENU = PATH + "/Panels/Friend/SearchFriendsMenu";
    public const string SEARCH_FRIEND_RESULT_MENU = PATH + "/Panels/Friend/SearchFriendResultMenu";
    public const string SEARCH_FRIEND_RESULT_ITEM = PATH + "/Panels/Friend/SearchFriendResultItem";
    public const string INPUT_USER_ID_POPUP = PATH + "/Panels/Friend/InputIdPopup";
    public const string FRIEND_LIST_MENU = PATH + "/Panels/Friend/FriendListMenu";
    public const string FRIEND_LIST_ITEM = PATH + "/Panels/Friend/FriendListItem";

    public const string RESOURCE_SHOP_MENU = PATH + "/Panels/Shop/ResourceShopMenu";
    public const string RESOURCE_SHOP_ITEM = PATH + "/Panels/Shop/ResourceShopItem";
    /// <summary>
    /// The name says CONFIRM, but the path leads to a label, "ResourceBuyConfirmLabel", and not to
    /// a whole dialog or menu.
    /// </summary>
    public const string RESOURCE_SHOP_CONFIRM = PATH + "/Panels/Shop/ResourceBuyConfirmLabel";
    public const string GEM_SHOP_MENU = PATH + "/Panels/Shop/GemShopMenu";
    public const string GEM_SHOP_ITEM = PATH + "/Panels/Shop/GemShopItem";
    public const string ITEM_SHOP_MENU = PATH + "/Panels/Shop/ItemShopMenu";
    public const string ITEM_SHOP_ITEM = PATH + "/Panels/Shop/ItemShopItem";

    public const string EVOLUTION_LABORATORY_DIALOG = PATH + "/Panels/Build/Building/EvolutionLaboratory/EvolutionLaboratoryDialog";
    public const string START_EVOLUTION_DIALOG = PATH + "/Panels/Build/Building/EvolutionLaboratory/StartEvolutionDialog";
    public const string EVOLUTION_DIALOG = PATH + "/Panels/Build/Building/EvolutionLaboratory/EvolutionDialog";
    public const string EVOLUTION_CARD_INFO = PATH + "/Panels/Build/Building/EvolutionLaboratory/EvolutionCardInfo";
    public const string EVOLUTION_SPELL_INFO = PATH + "/Panels/Build/Building/EvolutionLaboratory/EvolutionSpellInfo";
    /// <summary>
    /// The last part, "EvolutionMaterial", is also the name of the folder
    /// "/Panels/EvolutionMaterial", which holds other templates. The constant is spelled MATEIRAL,
    /// so a search for MATERIAL in the names misses it.
    /// </summary>
    public const string EVOLUTION_MATEIRAL = PATH + "/Panels/Build/Building/EvolutionLaboratory/EvolutionMaterial";

    public const string CARD_ABILITY_MENU = PATH + "/Panels/CardAbility/CardAbilityMenu";
    public const string CARD_ABILITY_SCROLL = PATH + "/Panels/CardAbility/CardAbilityScroll";
    public const string CARD_ABILITY_ICON = PATH + "/Panels/CardAbility/CardAbilityIcon";
    public const string CARD_ABILITY_UNLOCK_DIALOG = PATH + "/Panels/CardAbility/CardAbilityUnlockDialog";
    public const string CARD_ABILITY_SHEET_SCROLL_ITEM = PATH + "/Panels/CardAbility/CardAbilitySheetScrollItem";
    public const string CARD_ABILITY_SUMMARY = PATH + "/Panels/CardAbility/CardAbilitySummary";

    public const string EXPEND_MAX_CARD = PATH + "/Panels/System/ExpendMaxCardPopup";
    public const string ATTACKED_POPUP = PATH + "/Panels/System/AttackedPopup";
    /// <summary>
    /// The two panels for the date of birth have a folder of their own, although the constants
    /// around them use "/Panels/System".
    /// </summary>
    public const string INPUT_BIRTH_DATE = PATH + "/Panels/InputBirthDate/InputBirthDatePopup";
    public const string INPUT_BIRTH_DATE_CONFIRM = PATH + "/Panels/InputBirthDate/InputBirthDateConfirmPopup";
    public const string PURCHASE_INFO_POPUP = PATH + "/Panels/System/PurchaseInformationPopup";
    public const string SOUND_SETTING_POPUP = PATH + "/Panels/System/SoundSettingPopup";
    public const string PUSH_NOTIFICATION_SETTING_POPUP = PATH + "/Panels/System/PushNotificationSettingPopup";
    public const string SETTINGS_POPUP = PATH + "/Panels/System/SettingsPopup";

    public const string NEWS_MENU = PATH + "/Panels/News/NewsMenu";
    public const string NEWS_SCROLL = PATH + "/Panels/News/NewsScroll";
    public const string LOGIN_NEWS = PATH + "/Panels/News/LoginNews";
    public const string DEFENCE_REPORT = PATH + "/Panels/News/DefenceReport";
    public const string NEW_OPENED_STAGE_NEWS = PATH + "/Panels/News/NewOpenedStageNews";

    public const string QUEST_MENU = PATH + "/Panels/Quest/QuestMenu";
    public const string QUEST_LIST = PATH + "/Panels/Quest/QuestList";
    public const string QUEST_DAILY_LIST = PATH + "/Panels/Quest/QuestDailyList";
    public const string QUEST_SCROLL_ITEM = PATH + "/Panels/Quest/QuestScrollItem";
    public const string QUEST_LIST_SCROLL = PATH + "/Panels/Quest/QuestListScroll";

    public const string BUILD_MAIN_GAUGES = PATH + "/Panels/Build/Gauges";
    public const string BUILD_MAIN_NAVIBUTTON = PATH + "/Panels/Build/NaviButton";
    public const string NOTIFICATION_LABEL = PATH + "/Panels/Build/NotificationLabel";
    /// <summary>
    /// Named like BUILD_MAIN_GAUGES and kept in the same folder, but the path describes a position,
    /// "VisitorTopLeft", and doesn't contain "Gauges".
    /// </summary>
    public const string VISIT_MAIN_GAUGES = PATH + "/Panels/Build/VisitorTopLeft";

    public const string INPUT_MESSAGE_POPUP = PATH + "/Panels/Message/InputMessagePopup";
    public const string DIRECT_MESSAGE_MENU = PATH + "/Panels/Message/DirectMessages";
    /// <summary>
    /// The items of this scroll area are in "/Panels/ScrollElements", see
    /// DIRECT_MESSAGE_SCROLL_ITEM, and the same holds for support messages.
    /// </summary>
    public const string DIRECT_MESSAGE_SCROLL = PATH + "/Panels/Message/DirectMessageScroll";
    public const string SUPPORT_MESSAGE_DETAIL = PATH + "/Panels/Message/SupportMessageDetailDialog";

    public const string PRIZE_SHOP_MENU = PATH + "/Panels/PrizeShop/PrizeShopMenu";
    public const string PRIZE_SHOP_SCROLL = PATH + "/Panels/PrizeShop/PrizeShopScroll";
    public const string PRIZE_SHOP_SCROLL_ITEM = PATH + "/Panels/PrizeShop/PrizeShopScrollItem";
    /// <summary>
    /// The path ends in "_Delay", whereas the delayed card items end in "_DelayLoad". Code can't
    /// get the delayed variant of an arbitrary item by appending one fixed suffix.
    /// </summary>
    public const string PRIZE_SHOP_SCROLL_ITEM_DELAY = PATH + "/Panels/PrizeShop/PrizeShopScrollItem_Delay";

    public const string ACCOUNT_MAIN_MENU = PATH + "/Panels/Account/AccountMainMenu";
    public const string REGISTER_ACCOUNT_MENU = PATH + "/Panels/Account/RegisterAccountMenu";
    public const string CHANGE_ACCOUNT_PASSWORD_MENU = PATH + "/Panels/Account/ChangeAccountPasswordMenu";

    public const string BATTLE_HISTORY_MENU = PATH + "/Panels/BattleHistory/BattleHistory";
    public const string BATTLE_HISTORY_SCROLL = PATH + "/Panels/BattleHistory/BattleHistoryScroll";
    public const string BATTLE_HISTORY_SCROLL_ITEM = PATH + "/Panels/BattleHistory/BattleHistoryScrollItem";

    public const string BUILDING_INFO_DIALOG = PATH + "/Panels/Build/Building/BuildingInfoDialog";
    public const string CHANGE_TARGET_DIALOG = PATH + "/Panels/Build/Building/ChangeTargetDialog";
    public const string CHANGE_ELEMENTS_DIALOG = PATH + "/Panels/Build/Building/ChangeElementsDialog";

    public const string UPGRADE_BUILDING = PATH + "/Panels/Build/Upgrade/UpgradeBuildingDialog";
    public const string NEED_UPGRADE_CASTLE = PATH + "/Panels/Build/Upgrade/NeedUpgradeCastle";
    public const string UNLOCK_BUILDING_ITEM = PATH + "/Panels/Build/Upgrade/UnlockBuildingItem";

    public const string SAMPLE_INFO_IMAGE_MENU = PATH + "/Panels/Test/InfoImageMenu";
    /// <summary>
    /// A different template from CAMERA_SCROLL near the end, which has its own folder outside of
    /// "/Panels/Test".
    /// </summary>
    public const string CAMERA_SCROLL_MENU = PATH + "/Panels/Test/CameraScrollMenu";
    public const string TEST_ELEMENT = PATH + "/Panels/Test/TestElement";

    /// <summary>
    /// The stamps are in a subfolder of "/Panels/Tweet", but the stamp item of the time line,
    /// TIME_LINE_STAMP_SCROLL_ITEM, is directly in "/Panels/Tweet".
    /// </summary>
    public const string SELECT_STAMP_MENU = PATH + "/Panels/Tweet/Stamp/SelectStampMenu";
    public const string STAMP_SCROLL_ITEM = PATH + "/Panels/Tweet/Stamp/StampScrollItem";
    public const string STAMP_TYPE_SCROLL_ITEM = PATH + "/Panels/Tweet/Stamp/StampTypeScrollItem";

    public const string USER_PROFILE_MENU = PATH + "/Panels/UserProfile/UserProfileMenu";
    public const string USER_PROFILE_QUEST_SCROLL = PATH + "/Panels/UserProfile/UserProfileQuestScroll";
    public const string USER_PROFILE_QUEST_SCROLL_ITEM = PATH + "/Panels/UserProfile/UserProfileQuestScrollItem";

    public const string BARRACK_DIALOG = PATH + "/Panels/Build/Building/Barrack/BarrackDialog";
    public const string BARRACK_SET_TIME_DIALOG = PATH + "/Panels/Build/Building/Barrack/BarrackSetTimeDialog";

    public const string REQUEST_UNITS_DIALOG = PATH + "/Panels/Build/Building/ReinforcementCastle/RequestUnitsPopup";
    /// <summary>
    /// The constant shortens the word to REINF, the path has "Reinforcement" in full, and
    /// TimeLineReinfScrollItem shortens it in the path, too. Search for "Reinf" to find all of
    /// them.
    /// </summary>
    public const string REINF_CONTENTS_DIALOG = PATH + "/Panels/Build/Building/ReinforcementCastle/ReinforcementContentsPopup";

    public const string CARD_BOX_SCROLL = PATH + "/Panels/CardBox/CardBoxScroll";
    /// <summary>
    /// Side stories share the folder "/Panels/CardBox" with the card boxes, while
    /// SIDESTORY_SELECT_MENU is directly in "/Panels" and is written without an underscore between
    /// SIDE and STORY.
    /// </summary>
    public const string SIDE_STORY_SCROLL = PATH + "/Panels/CardBox/SideStoryScroll";
    public const string POPUP_CARD_BOX_SCROLL = PATH + "/Panels/CardBox/PopupCardBoxScroll";

    public const string OTHERS_MENU = PATH + "/Panels/OthersMenu/OthersMenu";
    public const string AGREEMENT_MENU = PATH + "/Panels/OthersMenu/AgreementMenu";

    public const string RANK_INFORMATION = PATH + "/Panels/Rank/RankInformation";
    public const string CHANGE_RANK = PATH + "/Panels/Rank/ChangeRank";

    public const string STORY_INDEX_MENU = PATH + "/Panels/Story/StoryIndexMenu";
    public const string MAIN_STORY_INDEX_MENU = PATH + "/Panels/Story/MainStoryIndexMenu";

    public const string MAGIC_LABO_DIALOG = PATH + "/Panels/Build/Building/MagicLaboratory/MagicLaboratoryDialog";

    public const string CAMERA_SCROLL = PATH + "/Panels/CameraScroll/CameraScroll";

    /// <summary>
    /// The constant has no underscore between the words, so a search for LOGIN_ finds LOGIN_NEWS
    /// but not this one.
    /// </summary>
    public const string LOGINBONUS = PATH + "/Panels/LoginBonus/LoginBonus";

    /// <summary>
    /// Templates of the objects that a session needs, in the order in which they are created. The first one contains the session itself.
    /// </summary>
    public static readonly string[] START_TEMPLATES =
    [
        "LocalData/FieldElements/Prefabs/GameLogic",
        "LocalData/FieldElements/Prefabs/Swipe and Pinch",
        "LocalData/FieldElements/Prefabs/EffectCreater",
    ];
}
