import { useText } from '#client/tasks/copy.ts'

/** Why nobody else can be named on a task of the Personal List, which is there for its owner alone. */
export function useWhyAlone() {
  const t = useText()
  return ({ personal_list }: { personal_list?: boolean }) =>
    personal_list
      ? t(
          'Only you see what is in your Personal List. To involve others, put the task into a list first, with “Move…”.',
        )
      : undefined
}
