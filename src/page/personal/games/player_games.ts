import { isFavouriteGame, setFavourite } from '@/api/lobby/favourite_game_ids'
import type { PersonalCenterEntity } from '@/api/personal/personal_center_entity'
import { type PlayedGame, starFavourites, toggleStar } from '@/api/personal/played_games'
import { OneAnswer } from '@/common/status/one_answer'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { navigator } from '@/kernel/navigator'
import { kxErrorMessage } from '@/network/response'
import { toGame } from '@/page/game/to_game'
import type { tapType } from '@/page/lobby/tiles/game_taps'
import { session } from '@/session/session'

export type Row = 'favourites' | 'mostPlayedGames'
const keyOf = (row: Row, { gameId }: PlayedGame) => `${row}${gameId}`

/** A player's favourite and most played games. Handles the taps on them. */
export class PlayerGames extends Controller {
  private readonly _all: OneAnswer<PersonalCenterEntity>
  /** The key of the game that shows its buttons, such as "Play"; empty if none does. */
  private _opened = ''
  /** For each game: takes back its last change of the star. */
  private readonly _takeBack = new Map<number | null, () => void>()
  /** Ends when all stars are saved. An answer that was requested earlier would undo them on the screen. */
  private _saving: Promise<unknown> = Promise.resolve()

  constructor(ask: () => Promise<PersonalCenterEntity>) {
    super()
    this._all = new OneAnswer(async () => {
      for (;;) {
        const saving = this._saving
        await saving
        const games = await ask()
        if (saving === this._saving) return starFavourites(games)
      }
    })
  }

  get entity() {
    return this._all.answer
  }
  get viewState() {
    return this._all.viewState
  }
  keptAs = (question: string) => this._all.keptAs(question)
  load = () => this._all.load()
  show = (games: PersonalCenterEntity) => this._all.show(starFavourites(games))

  isOpen = (row: Row, game: PlayedGame) => this._opened === keyOf(row, game)

  tap(row: Row, game: PlayedGame, kind: tapType) {
    if (kind === 'none') return this._open(row, game)
    if (kind !== 'demo' && !session.isLoggedIn) return void navigator.toNamed('/login')
    if (kind === 'collect') this._saving = Promise.all([this._saving, this._star(game)])
    else void toGame(game.gameSlug, kind === 'demo')
  }

  /**
   * Shows a game's buttons. Favourites keep them after a second tap. The most played games hide them, and have none
   * during a maintenance.
   */
  private _open(row: Row, game: PlayedGame) {
    const closes = row === 'mostPlayedGames' && (game.status === 2 || this.isOpen(row, game))
    this._opened = closes ? '' : keyOf(row, game)
  }

  private async _star(game: PlayedGame) {
    const { gameId } = game
    this._takeBack.set(gameId, toggleStar(this.entity!, game))
    try {
      await setFavourite({ baseId: gameId }, game.isCollect)
    } catch (error) {
      // The player may have tapped several times, and the server may have accepted the first change.
      if (game.isCollect !== isFavouriteGame({ baseId: gameId })) this._takeBack.get(gameId)!()
      KxToastWidget.showError(kxErrorMessage(error))
    }
  }
}
