import { useLanguage } from '#client/core/text/useLanguage.ts'
import { letterWords } from '#common/forms/workflow/letterWords.ts'

export const useLetterWords = () => letterWords(useLanguage().language)
