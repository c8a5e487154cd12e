/*
 * Holds the texts about the wheel that players read: its rules, the message of an invitation and
 * the words on the poster. Each text is one string with eleven translations separated by "|",
 * which `inLanguages` splits up by language. The position alone tells the language, so the
 * translations keep the same order throughout, and none may contain the separator itself.
 */
import { inLanguages } from '../games/tabs'

/**
 * These sentences repeat what the code does elsewhere: the target of $100 and the spin for each
 * helper are in `wheel.ts`, the deposit and the daily wait in `cashOut`. Nothing links them, so a
 * change there needs a change here, in all eleven languages. `map` also passes the index as a
 * second argument, which matters if `inLanguages` ever takes one.
 */
export const RULES = [
  'Every spin can add to your amount. At $100 you can cash it out into your wallet.|每次旋转都可能增加您的奖金，累计满 $100 即可提现到钱包。|हर स्पिन आपकी रकम बढ़ा सकता है। $100 होने पर उसे वॉलेट में निकाल लें।|Bawat spin ay maaaring magdagdag sa halaga mo. Sa $100, mailalabas mo na ito sa wallet.|Cada giro pode aumentar seu valor. Com $100 você saca para a carteira.|Setiap putaran bisa menambah jumlah Anda. Pada $100, Anda bisa mencairkannya ke dompet.|كل دورة قد تزيد مبلغك. عند بلوغ $100 يمكنك سحبه إلى محفظتك.|Cada giro puede sumar a tu importe. Con $100 puedes pasarlo a tu cartera.|Mỗi lượt quay có thể tăng số tiền của bạn. Đủ $100, bạn rút về ví.|ทุกการหมุนอาจเพิ่มยอดของคุณ ครบ $100 ถอนเข้ากระเป๋าได้เลย|រាល់ការបង្វិលអាចបន្ថែមចំនួនរបស់អ្នក។ គ្រប់ $100 អ្នកអាចដកចូលកាបូបបាន។',
  'Every friend who helps you brings another spin.|每位帮助您的好友都会带来一次旋转机会。|मदद करने वाला हर दोस्त एक और स्पिन दिलाता है।|Bawat kaibigang tumulong ay may dalang isa pang spin.|Cada amigo que ajuda traz mais um giro.|Setiap teman yang membantu memberi satu putaran lagi.|كل صديق يساعدك يمنحك دورة إضافية.|Cada amigo que te ayuda trae otro giro.|Mỗi người bạn giúp bạn mang thêm một lượt quay.|เพื่อนที่ช่วยแต่ละคนเพิ่มให้คุณหมุนอีกหนึ่งครั้ง|មិត្តម្នាក់ៗដែលជួយអ្នក ផ្តល់ការបង្វិលមួយទៀត។',
  'You can cash out once a day, after your first deposit.|完成首次存款后，每天可提现一次。|पहले जमा के बाद दिन में एक बार निकाल सकते हैं।|Makapaglalabas ka isang beses bawat araw, pagkatapos ng unang deposito.|Você pode sacar uma vez por dia, após o primeiro depósito.|Anda bisa mencairkan sekali sehari, setelah deposit pertama.|يمكنك السحب مرة في اليوم بعد أول إيداع.|Puedes cobrar una vez al día, después de tu primer depósito.|Bạn có thể rút mỗi ngày một lần, sau lần nạp đầu tiên.|ถอนได้วันละหนึ่งครั้ง หลังฝากเงินครั้งแรก|អ្នកអាចដកបានម្តងក្នុងមួយថ្ងៃ បន្ទាប់ពីដាក់ប្រាក់លើកដំបូង។',
].map(inLanguages)

/** The message that is sent with a shared link. `POSTER` is the text on its picture. */
export const INVITATION = inLanguages(
  'Help me spin for $100, and get your own wheel!|帮我转出 $100，你也能获得自己的转盘！|$100 के लिए स्पिन करने में मेरी मदद करें और अपना व्हील पाएँ!|Tulungan mo akong mag-spin para sa $100, at may sarili ka ring gulong!|Me ajude a girar por $100 e ganhe a sua própria roleta!|Bantu aku memutar demi $100, dan dapatkan rodamu sendiri!|ساعدني على الدوران لربح $100 واحصل على عجلتك!|¡Ayúdame a girar por $100 y llévate tu propia ruleta!|Giúp mình quay để nhận $100, và có vòng quay của riêng bạn!|ช่วยฉันหมุนลุ้น $100 แล้วรับวงล้อของคุณเอง!|ជួយខ្ញុំបង្វិលដើម្បី $100 ហើយទទួលកង់ផ្ទាល់ខ្លួនរបស់អ្នក!',
)
/**
 * The amount is written out in each translation instead of being read from `TARGET`, as it is in
 * `INVITATION`.
 */
export const POSTER = inLanguages(
  'Spin, win and cash out $100|旋转赢取并提现 $100|घुमाएँ, जीतें और $100 पाएँ|Mag-spin, manalo at ilabas ang $100|Gire, ganhe e saque $100|Putar, menang, dan cairkan $100|دوّر واربح واسحب $100|Gira, gana y cobra $100|Quay, thắng và rút $100|หมุน ชนะ ถอน $100|បង្វិល ឈ្នះ ដក $100',
)
