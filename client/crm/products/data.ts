import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/products/functions.ts'

export const { productCategoryFacets, saveProduct } = callable(functions)
