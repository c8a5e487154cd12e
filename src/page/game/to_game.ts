import { navigator } from '@/kernel/navigator'

/** Ends when the player has left the game. */
export const toGame = (slug: string | null | undefined, isDemo: boolean) =>
  navigator.toNamed('/game', { slug: slug ?? '', rand: String(Math.floor(Math.random() * 100)), isDemo })
