import { useAnswer } from '#client/core/data/useAnswer.ts'
import { readAskedDoc } from '#client/documents/docs/data.ts'
import { DocText } from '#client/documents/docs/DocText.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'

/** The text about which the signed-in person was asked. */
export function AskedText({ approvalId }: { approvalId: string }) {
  const { answer, isLoading } = useAnswer(() => readAskedDoc({ approval_id: approvalId }))
  if (isLoading) return <Skeleton className="h-40" />
  return answer && <DocText title={answer.title} html={answer.body_rich} />
}
