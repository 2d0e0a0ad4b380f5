import type { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import type { RequestFamily } from '#common/core/requests.ts'

export type Send = ReturnType<typeof useCrmDraft>['request']['send']

/** For what names its own people, as a deal or a price book does. */
export interface PeopleFormProps<People, Fields> {
  of: People & { id: string }
  family: RequestFamily
  save: (fields: Fields, send: Send) => Promise<unknown>
  title?: string
  description?: string
  saveLabel?: string
  /** What somebody has to say they have looked at, before they change who gets in. */
  review?: string
  onClose: () => void
}
