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

/** What the chat shows besides its messages. */
export class ChatState extends State {
  // The room

  channelName = 'Global'
  gameName = ''
  /** As the server counts it; until then, what the player has chosen the room by. 0 when nobody has told. */
  onlineCount = 0
  managerBean = new ChatManagerBean()
  /** Among the player's own channels. */
  isSubscribed = false

  // Switches of the site

  /** What must be bet before chatting. */
  needWater = ''
  createChannelEnabled = true
  translateEnabled = true
  rainEnabled = true
  rulesEnabled = true

  // The message list

  /** The reader is away from the newest message: what arrives waits in `pendingMessages`. */
  holdNewMessages = false
  showJumpButton = false
  /** The list is on its way to the newest message. */
  autoScrolling = false

  // Channel lists

  chatTabs: HomeChatTabBean[] = []
  selectedSlug = ''
  gameListBean = new GameListBean()
  tabGames: HomeGameBean[] = []
  globalChannel = new ChannelListRecords()
  channelListBean = new ChannelRecordsBean()
  subscribedChannels: ChannelListRecords[] = []

  // Search

  /** Names of channels hold signs, too. */
  readonly searchController = new TextField()
  searchEmpty = true
  showSearchMessage = false
  searchDone = false
  searchMessage = ''

  // The form for a new channel

  readonly createNameController = new FormField(atMost(20))
  pickedGameName = ''
  createTabMenus: HomeTabMenuBean[] = []
  createCategories: SlugIdBean[] = []
  /** Those of the chosen game. */
  selectedCategories: SlugIdBean[] = []
  clickSlugList: string[] = []
  /** The slug of the chosen one, whether it is still offered or not. */
  selectedCategorySlug = ''
  selectedGameId: Id = 0
  /** How many channels the player may still create. */
  remainChannelCount = 0

  get selectedCategory() {
    return this.selectedCategories.find(({ slug }) => slug === this.selectedCategorySlug)
  }
  get selectedTagId() {
    return this.selectedCategory?.id ?? 0
  }

  /** The player manages the room. */
  get isManage() {
    return !!this.managerBean.createBy
  }
}
