import type { KycAccountBean, KycLevelBean } from '@/api/identity/kyc_beans'
import { fetchKycAccount, fetchKycLevel } from '@/api/identity/kyc_records'
import type { LevelOneForm } from '../kyc/level_one_form'
import { PapersController } from '../papers_controller'

type Papers = [account: KycAccountBean, levelOne: KycLevelBean]

/**
 * The base of the identity forms before a deposit or withdrawal. They ask for personal data, but not for pictures.
 */
export abstract class LevelOneController extends PapersController<Papers> {
  abstract readonly person: LevelOneForm

  protected fetch(): Promise<Papers> {
    return Promise.all([fetchKycAccount(), fetchKycLevel(1)])
  }
  protected fill(papers: Papers) {
    this.person.fill(...papers)
  }
  protected async followReview() {
    this.person.levelOneBean.follow(await fetchKycLevel(1))
  }

  get canSubmit() {
    return this.person.canSubmit
  }
  get isSubmitting() {
    return this.person.isSubmitting
  }
}
