import { useText } from '#client/ui/fields/copy.ts'

/** The `ref` of a field for numbers: as long as that can't be read, nothing of its form is saved (`showWrongField`). */
export function useNumberCheck(isWrong: boolean) {
  const t = useText()
  return (field: HTMLInputElement | null) => field?.setCustomValidity(isWrong ? t('Correct this number first.') : '')
}
