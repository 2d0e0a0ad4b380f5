import { useText } from '#client/forms/shared/copy.ts'
import type { FormProblem } from '#common/forms/checkFormAnswers.ts'

/** What stands under an answer that can not be sent so. */
export function useProblemText() {
  const t = useText()
  return (problem: FormProblem) =>
    ({
      missing: t('Please answer this.'),
      email: t('Type an address such as sara@example.com.'),
      phone: t('Type the number with its area code.'),
      url: t('Type a link such as example.com.'),
      number: t('Enter a number.'),
      day: t('This is no day of the calendar.'),
      time: t('This is no time of day.'),
      order: t('The second comes before the first.'),
      option: t('Choose one of the answers that are offered.'),
      unreadable: t('This answer can not be read. Please enter it anew.'),
    })[problem]
}
