const shouldNotTag = ['I', 'you', 'we', 'a', 'an', 'the', 'is', 'was', 'there', 'this', 'that']

/** The words of a task's name become its tags, but for the little ones. */
export function withTagsOf(name: string, tags: string[]): string[] {
  const words = name.split(/\s+/).filter((word) => word && !shouldNotTag.includes(word))
  return [...new Set([...tags, ...words])]
}
