import {useEffect, useState} from 'react';
import {useIsCaptured} from '@/ui/pictures/useIsCaptured';
import {isDiagram} from './diagram/isDiagram';
import {CELLS_AT_ONCE} from './table/useDrawnCells';
import type {BlockNode, MarkdownNode} from './tree';

/** So many views are made in one go; the user's presses come in between. */
const NODES_AT_ONCE = 2000;

/** What a frame, a picture or a diagram's page costs, in nodes of text. */
const COSTS: Partial<Record<MarkdownNode['type'], number>> = {table: 15, image: 15, code: 10, listItem: 2};
const DIAGRAM_COST = 100;

// Nodes are never changed in place, so each is counted once.
const counts = new WeakMap<MarkdownNode, number>();

function countNodes(node: MarkdownNode): number {
  const own = COSTS[node.type] ?? 1;
  if (node.type === 'code' && isDiagram(node.lang)) return DIAGRAM_COST;
  if (!('children' in node)) return own;
  let count = counts.get(node);
  if (count === undefined) {
    count = own;
    for (const child of node.children) count += countNodes(child);
    if (node.type === 'table') count = Math.min(count, CELLS_AT_ONCE);
    counts.set(node, count);
  }
  return count;
}

/** The list itself where all of it fits. It runs through a whole answer with every piece, so it makes nothing new. */
function beginningOf<Node extends MarkdownNode>(nodes: readonly Node[], room: number): readonly Node[] {
  for (let place = 0; place < nodes.length; place++) {
    const node = nodes[place]!;
    const count = countNodes(node);
    if (count > room) {
      const whole = nodes.slice(0, place);
      if (room < 2 || !('children' in node) || node.type === 'table') return whole;
      return [...whole, {...node, children: beginningOf<MarkdownNode>(node.children, room - 1)}];
    }
    room -= count;
  }
  return nodes;
}

/** The blocks to draw now: a very long text comes in several goes, so that it never holds the page. */
export function useDrawnBlocks(blocks: readonly BlockNode[]): readonly BlockNode[] {
  const isCaptured = useIsCaptured();
  const [room, setRoom] = useState(NODES_AT_ONCE);
  const drawn = isCaptured ? blocks : beginningOf(blocks, room);
  const isWhole = drawn === blocks;
  useEffect(() => {
    if (isWhole) return;
    const timer = setTimeout(() => setRoom(room + NODES_AT_ONCE));
    return () => clearTimeout(timer);
  }, [isWhole, room]);
  return drawn;
}
