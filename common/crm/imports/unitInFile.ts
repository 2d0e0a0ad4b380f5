import type { Records } from '#common/core/records.ts'

/**
 * In which unit a file counts a product that is here already, or nothing if that stays as it is: what somebody has said of all products of the
 * file is for new ones. With another unit, customers lose their own prices.
 */
export const unitInFile = (
  { constants, columns }: Pick<Records['CrmImport'], 'constants' | 'columns'>,
  unit: string | undefined,
) => (columns.includes('unit') || unit !== constants.unit ? unit : undefined)
