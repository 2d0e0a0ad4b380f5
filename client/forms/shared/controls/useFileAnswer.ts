import { useLayoutEffect, useRef } from 'react'
import { parseFilesValue } from '#common/fields/fieldValues.ts'

type AnswerFile = object & { id?: string }

/** The files of an answer. Two may arrive before the page is drawn again. */
export function useFileAnswer(value: unknown, onChange: (answer: unknown) => void) {
  const stored: AnswerFile[] = parseFilesValue(value)
  const latest = useRef(stored)
  useLayoutEffect(() => {
    latest.current = parseFilesValue(value)
  }, [value])
  const change = (next: AnswerFile[]) => onChange((latest.current = next))
  return {
    stored,
    add: (file: AnswerFile) => change([...latest.current, file]),
    remove: ({ id: gone }: AnswerFile) => change(latest.current.filter(({ id }) => id !== gone)),
  }
}
