import { ChannelListRecords, ChannelRecordsBean } from '@/api/chat/channel_beans'
import { ChatManagerBean } from '@/api/chat/chat_beans'
import type { HomeChatTabBean, SlugIdBean } from '@/api/home/small_home_beans'
import { GameListBean, type HomeGameBean } from '@/api/lobby/home_game_bean'
import type { HomeTabMenuBean } from '@/api/lobby/home_tabmenu_bean'
import { atMost } from '@/common/inputs/characters'
import { FormField } from '@/common/inputs/form_field'
import type { Id } from '@/kernel/record'
import { State } from '@/kernel/controller'
import { TextField } from '@/kernel/text_field'
import { storedSwitches } from './room/chat_switches'

/** Everything that the chat shows, except its messages. */
export class ChatState extends State {
  channelName = 'Global'
  gameName = ''
  /** The number of players in the room; 0 if it is unknown. */
  onlineCount = 0
  managerBean = new ChatManagerBean()

  /** How much the player must bet before he may chat. */
  needWater = ''
  createChannelEnabled = true
  translateEnabled = true
  rainEnabled = true
  rulesEnabled = true

  /** The player is reading older messages; new ones wait in `pendingMessages`. */
  holdNewMessages = false
  showJumpButton = false
  /** The list is scrolling to the newest message by itself. */
  autoScrolling = false

  chatTabs: HomeChatTabBean[] = []
  selectedSlug = ''
  gameListBean = new GameListBean()
  tabGames: HomeGameBean[] = []
  globalChannel = new ChannelListRecords()
  channelListBean = new ChannelRecordsBean()
  /** The channels that the player has subscribed to; `null` until they have loaded. */
  subscribedChannels: ChannelListRecords[] | null = null
  /** The subscribed channels could not be loaded. */
  haveSubscriptionsFailed = false

  /** Accepts all characters, since names of channels may contain symbols. */
  readonly searchController = new TextField()
  searchEmpty = true
  showSearchMessage = false
  searchDone = false
  searchMessage = ''

  readonly createNameController = new FormField(atMost(20))
  pickedGameName = ''
  createTabMenus: HomeTabMenuBean[] = []
  createCategories: SlugIdBean[] = []
  /** The categories to choose from for a new channel: those of its game, or all if the game has none. */
  selectedCategories: SlugIdBean[] = []
  clickSlugList: string[] = []
  /** The slug of the chosen category, even if that is no longer offered. */
  selectedCategorySlug = ''
  selectedGameId: Id = 0
  /** How many channels the player may still create. */
  remainChannelCount = 0

  constructor() {
    super()
    Object.assign(this, storedSwitches())
  }

  get selectedCategory() {
    return this.selectedCategories.find(({ slug }) => slug === this.selectedCategorySlug)
  }
  get selectedTagId() {
    return this.selectedCategory?.id ?? 0
  }

  /** Whether the player manages the room, and so may mute others. */
  get isManage() {
    return !!this.managerBean.createBy
  }
}
