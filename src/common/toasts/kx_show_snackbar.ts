import { type Component, type CSSProperties, h } from 'vue'
import { type Overlay, overlays } from '@/kernel/overlays'
import type { Checked } from '@/translation/message'
import KxCustomSubStylesTextWidget from '../texts/kx_custom_sub_styles_text_widget.vue'
import SnackbarAmountLine from './snackbar_amount_line.vue'
import SnackbarCard from './snackbar_card.vue'

const ORANGE: CSSProperties = { color: '#f78b3c' }

/** Shows notifications at the top of the screen, one at a time, for 4 s. Titles may be translation keys. */
export class KxShowSnackbar {
  private static _shown: Overlay | null = null

  /** A message in up to three pieces, the second in orange. */
  static showSnackbarMoreText<T extends string>(
    title: Checked<T>,
    text: string,
    highlighted = '',
    rest = '',
  ) {
    const body = () =>
      h('p', [
        text,
        highlighted && h('bdi', { style: ORANGE }, highlighted),
        rest && h('span', { style: { color: 'var(--text-secondary)' } }, rest),
      ])
    KxShowSnackbar._show({ title, body, low: true })
  }

  /** A notification with a view as its body, for example one from the functions below. */
  static showCustomSnackbar<T extends string>(title: Checked<T>, body: Component, { low = false } = {}) {
    KxShowSnackbar._show({ title, body, low })
  }

  /** Returns a view for the text in which these names are highlighted. */
  static getNamesText(text: string, names: readonly string[]): Component {
    return () =>
      h(KxCustomSubStylesTextWidget, { text, subStyles: names.map((name) => [name, ORANGE] as const) })
  }

  /** Returns a view for an amount with its currency's icon, between the texts `lead` and `rest`. */
  static getTextImg(lead: string, rest: string, currency: string, amount: string): Component {
    return () => h(SnackbarAmountLine, { lead, rest, currency, amount })
  }

  private static _show(card: { title: string; body: Component; low?: boolean }) {
    KxShowSnackbar._shown?.close()
    KxShowSnackbar._shown = overlays.show(SnackbarCard, card)
  }
}
