/*
 * Turns the categories of lobby tabs and of chat channels into one common shape with a name to
 * display. Both sources pass through the same function, which picks the name in the player's
 * language; tags from channels are then also freed of duplicates.
 */
import type { ChannelListRecords } from '@/api/chat/channel_beans'
import type { HomeChatTabBean, NameList } from '@/api/home/small_home_beans'
import { labCapitalizeWords } from '@/common/texts/string_utils'
import type { Id } from '@/kernel/record'
import { Application } from '@/session/application'
import { tr } from '@/translation/message'

const LOBBY = 'Lobby'

/** The category of games that a channel is about. */
export interface ChannelTag {
  id: number
  slug: string
  name: string
  isVideo: boolean
  /** Whether this is the lobby, which contains all games. */
  isLobby: boolean
}

function tagOf(
  id: Id | null,
  slug: string | null,
  names: NameList[] | null | undefined,
  isVideo: boolean | null,
) {
  // A missing or empty name falls back to the capitalized slug. The lobby ignores both and uses a
  // translated text.
  const own = names?.find(({ language }) => language === Application.languageCode())?.name
  const isLobby = slug === LOBBY
  return {
    id: Number(id),
    slug: slug ?? '',
    name: isLobby ? tr('common_lobby') : own || labCapitalizeWords(slug ?? ''),
    isVideo: isVideo ?? false,
    isLobby,
  }
}

export const tagOfTab = ({ id, slug, nameList, isVideoType }: HomeChatTabBean): ChannelTag =>
  tagOf(id, slug, nameList, isVideoType)

/** The categories of these channels, each only once. */
export function tagsOf(channels: ChannelListRecords[]): ChannelTag[] {
  // Channels without a category must go first: `Number(null)` is 0, which would look like the
  // lobby's id.
  const tags = channels
    .filter(({ tagId }) => tagId !== null)
    .map(({ tagId, tagSlug, nameList, isVideoType }) => tagOf(tagId, tagSlug, nameList, isVideoType))
    .map((tag) => ({ ...tag, name: labCapitalizeWords(tag.name) }))
  // Compares names, not ids, after capitalizing. The first of several equal names stays, and empty
  // names are dropped.
  return tags.filter(({ name }, i) => name && tags.findIndex((other) => other.name === name) === i)
}
