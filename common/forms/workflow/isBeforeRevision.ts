import type { RecordOf } from '#common/core/records.ts'

/** Whether somebody has decided about other answers than stand there now. */
export const isBeforeRevision = ({ reviewed_revision }: RecordOf<'FormApproval'>, revision = 0) =>
  !!reviewed_revision && reviewed_revision < revision
