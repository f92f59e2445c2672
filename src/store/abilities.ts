import { createMongoAbility, type RawRuleOf, type MongoAbility } from '@casl/ability'

/** What the signed-in role may see. Before sign-in: everything may be read, no feature is open. */
const abilities = createMongoAbility([{ action: 'read', subject: 'all' }])

export function setAbilities(rules: { action: string; subject: string }[]): void {
  abilities.update(rules as RawRuleOf<MongoAbility>[])
}

/** Whether the signed-in role has a feature, such as "totalLearners" or "assignmentcreate". */
export function hasFeature(feature: string): boolean {
  return abilities.can('yes', feature)
}
