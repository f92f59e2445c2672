import type { AcademicTerm, DefRecord, KeyId } from './def-record'
import type { Customer, SiteProduct } from './site-config'

export type Definitions = { [K in KeyId]?: DefRecord<K>['keydata'] }

/** What set-up starts from: the school's file, without its keys. */
export interface SetUpInput {
  customerInfo: Customer
  productInfo: SiteProduct
  userDefination: object
  /** Titles of permissions by the title of a role; a role that is not named gets the usual ones. */
  userPermissions: Record<string, string[]>
}

/** The records that set-up makes, in their order. */
export const setUpDefinitions = ({ customerInfo: customer, productInfo, userDefination }: SetUpInput) =>
  ({
    site_config: { uuid: customer.customer_uuid, schoolName: customer.customerName, customer, products: [productInfo] },
    ...freshDefinitions(customer.customerName),
    permissionSet: { ...userDefination, defination: {} },
  }) satisfies Definitions

const roman = 'I II III IV V VI VII VIII IX X XI XII XIII XIV XV XVI XVII XVIII XIX XX'.split(' ')

/** School years begin in June and end in April. */
function termOn(today: Date): AcademicTerm {
  const year = today.getFullYear() - (today.getMonth() < 5 ? 1 : 0)
  return {
    id: 'acfxz6',
    name: `${year}-${year + 1}`,
    active: true,
    start_date: `${year}-06-01`,
    end_date: `${year + 1}-04-30`,
  }
}

/** What a school starts with, before it has classes. */
export const freshDefinitions = (schoolName: string) =>
  ({
    class_hierarchy: {
      children: [
        {
          id: 'rbtn_school_0',
          enum: '',
          value: schoolName,
          header: 'root',
          isClass: false,
          children: [],
          child_enum: '',
        },
      ],
    },
    status: { learners: false, products: false, isSchoolReady: true, isHierarchyFrozen: true },
    academicTerm: [termOn(new Date())],
    enumeration: [
      {
        id: 'izwj3d',
        name: 'Alphabet',
        type: 'Global',
        description: 'These are the letters of the English Language',
        data: [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ'],
      },
      {
        id: 'q0tn6',
        name: 'Roman Numerals',
        type: 'Global',
        description: 'The Roman Numerals usually used in defining standard at school',
        data: roman,
      },
      {
        id: 'rzv3xj6',
        name: 'Decimal',
        type: 'Global',
        description: 'These are decimal numerals of the English Language',
        data: Array.from({ length: 10 }, (_, index) => String(index + 1)),
      },
    ],
  }) satisfies Definitions
