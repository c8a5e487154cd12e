/*
 * Builds the questions and answers from translated texts and the site's name. Each call builds
 * them anew, so a list that was made earlier keeps its old language.
 */
import { session } from '@/session/session'
import { tr } from '@/translation/message'

/**
 * Both texts are already translated. An answer may contain line breaks, as the second one does to
 * separate its four parts.
 */
export interface InviteFaqBean {
  question: string
  answer: string
}

/** The questions and answers about the referral programme, in the player's language. */
export function getFaqList(): InviteFaqBean[] {
  // Appears twice in the first answer. Without the fallback, a missing name would be spelt out
  // there as "null" or "undefined".
  const site = session.site.platformName ?? ''
  return [
    {
      question: tr('referearn_faq1'),
      answer: `${tr('referearn_faq2')} ${site} ${tr('referearn_faq7')} ${site}${tr('referearn_faq8')}`,
    },
    {
      question: tr('referearn_faq3'),
      answer: [
        tr('referearn_faq4'),
        tr('referEarn_multiple_faq2_2'),
        tr('referEarn_multiple_faq2_3'),
        tr('referEarn_multiple_faq2_4'),
      ].join('\n'),
    },
    { question: tr('referEarn_multiple_faq3_q'), answer: tr('referEarn_multiple_faq3_a') },
    { question: tr('referEarn_multiple_faq4_q'), answer: tr('referEarn_multiple_faq4_a') },
    { question: tr('referEarn_multiple_faq5_q'), answer: tr('referEarn_multiple_faq5_a') },
    { question: tr('referEarn_multiple_faq6_q'), answer: tr('referEarn_multiple_faq6_a') },
    { question: tr('referEarn_multiple_faq7_q'), answer: tr('referEarn_multiple_faq7_a') },
  ]
}
