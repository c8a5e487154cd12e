import { inLanguages } from '../games/tabs'
import { FIRST_DEPOSIT_TASK, Kind, LOSS_RESCUE_TASK } from './terms'

export const [TOP_UP_TASK, DAILY_DEPOSIT_TASK, DOWNLOAD_TASK, WHEEL_TASK] = [320, 321, 330, 340]

/** The app has its own titles for all other tasks. */
const TITLES: Record<number, string> = {
  [FIRST_DEPOSIT_TASK]:
    'First Deposit Bonus|首存奖金|पहला जमा बोनस|Unang Deposit Bonus|Bônus de Primeiro Depósito|Bonus Deposit Pertama|مكافأة الإيداع الأول|Bono de primer depósito|Tiền thưởng gửi tiền đầu tiên|โบนัสฝากเงินครั้งแรก|ប្រាក់រង្វាន់ដាក់ប្រាក់ដំបូង',
  [LOSS_RESCUE_TASK]:
    'Lucky Compensation|幸运补偿|लकी मुआवज़ा|Lucky Compensation|Compensação da Sorte|Kompensasi Keberuntungan|تعويض الحظ|Compensación de la suerte|Bù đắp may mắn|โบนัสปลอบใจ|សំណងសំណាង',
  [TOP_UP_TASK]:
    'Weekly Top-Up|每周充值礼|साप्ताहिक टॉप-अप|Lingguhang Top-Up|Recarga da Semana|Isi Ulang Mingguan|شحن الأسبوع|Recarga semanal|Nạp thêm hằng tuần|เติมเงินประจำสัปดาห์|បញ្ចូលប្រាក់ប្រចាំសប្តាហ៍',
  [DAILY_DEPOSIT_TASK]:
    'Deposit of the Day|每日存款礼|आज की जमा राशि|Deposito ng Araw|Depósito do Dia|Deposit Hari Ini|إيداع اليوم|Depósito del día|Khoản nạp trong ngày|ฝากเงินประจำวัน|ការដាក់ប្រាក់ប្រចាំថ្ងៃ',
  [DOWNLOAD_TASK]:
    'Get the App|下载应用|ऐप डाउनलोड करें|Kunin ang App|Baixe o App|Unduh Aplikasi|حمّل التطبيق|Descarga la app|Tải ứng dụng|ดาวน์โหลดแอป|ទាញយកកម្មវិធី',
  [WHEEL_TASK]:
    'Free Spins|免费旋转|फ्री स्पिन|Libreng Spin|Giros Grátis|Putaran Gratis|دورات مجانية|Giros gratis|Vòng quay miễn phí|หมุนฟรี|ការបង្វិលឥតគិតថ្លៃ',
}

const CONFIGURATIONS: Partial<Record<Kind, number>> = {
  [Kind.deposit]: DAILY_DEPOSIT_TASK,
  [Kind.firstDeposit]: FIRST_DEPOSIT_TASK,
  [Kind.rescue]: LOSS_RESCUE_TASK,
  [Kind.download]: DOWNLOAD_TASK,
  [Kind.wheel]: WHEEL_TASK,
}
/** The id by which the app finds the texts of a task, for kinds with only one task. */
export const taskIdOf = (kind: Kind) => CONFIGURATIONS[kind] ?? 400 + kind

/** The texts of some tasks. The player's language comes first, because some pages only read the first text. */
export const textsOf = (taskIds: number[], own: unknown) =>
  Object.fromEntries(
    taskIds
      .filter((taskId) => taskId in TITLES)
      .map((taskId) => [
        taskId,
        inLanguages(TITLES[taskId]!)
          .map(({ language, text }) => ({ language, title: text, content: text }))
          .sort((a, b) => Number(b.language === own) - Number(a.language === own)),
      ]),
  )
