import { type TextKey, tr, trNamed } from '@/translation/message'

/** A title such as "TeamA Commission", with the word order of the player's language. */
export const teamTitle = (isTeamA: number, what: TextKey) =>
  trNamed('referearn_of_team', {
    team: tr(isTeamA ? 'referEarn_TeamA' : 'referEarn_OtherTeam'),
    what: tr(what),
  })
