import {useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {Badge, type BadgeVariant} from '@/around/themed/Badge';
import {Button, type ButtonSize, type ButtonVariant} from '@/around/themed/Button';
import {
  Card,
  CardAction,
  CardContent,
  CardDescription,
  CardFooter,
  CardHeader,
  CardTitle,
} from '@/ui/themed/Card';
import {Input} from '@/around/themed/Input';
import {ThemeModeSelector} from '@/around/themed/ThemeControls';
import {ThemeProvider, useTheme} from '@/ui/themed/ThemeProvider';
import {Sample, Section} from './Section';

const VARIANTS: ButtonVariant[] = ['default', 'destructive', 'outline', 'secondary', 'ghost', 'link'];
const SIZES: ButtonSize[] = ['sm', 'default', 'lg', 'icon'];
const BADGES: BadgeVariant[] = ['default', 'secondary', 'destructive', 'outline'];

export function ThemedSamples() {
  return (
    <Section title="通用主题">
      <ThemeProvider>
        <Themed />
      </ThemeProvider>
    </Section>
  );
}

function Themed() {
  const {theme} = useTheme();
  const [text, setText] = useState('');
  return (
    <View style={[styles.ground, {backgroundColor: theme.colors.background}]}>
      <Sample name={theme.mode} isWide>
        <ThemeModeSelector />
      </Sample>
      {VARIANTS.map(variant => (
        <Button key={variant} variant={variant}>
          {variant}
        </Button>
      ))}
      {SIZES.map(size => (
        <Button key={size} size={size}>
          {size}
        </Button>
      ))}
      <Button disabled>disabled</Button>
      {BADGES.map(variant => (
        <Badge key={variant} variant={variant}>
          {variant}
        </Badge>
      ))}
      <Sample name="input: plain, password, disabled">
        <Input value={text} onChangeText={setText} placeholder="anna@example.com" type="email" />
        <Input value={text} onChangeText={setText} placeholder="••••••" type="password" />
        <Input value="disabled" disabled />
      </Sample>
      <Sample name="card">
        <Card>
          <CardHeader>
            <CardTitle>服务条款</CardTitle>
            <CardDescription>更新于 2026 年 1 月</CardDescription>
            <CardAction>
              <Badge variant="outline">新</Badge>
            </CardAction>
          </CardHeader>
          <CardContent>
            <CardDescription>使用本服务前请仔细阅读。</CardDescription>
          </CardContent>
          <CardFooter>
            <Button size="sm">同意</Button>
          </CardFooter>
        </Card>
      </Sample>
    </View>
  );
}

const styles = StyleSheet.create({
  ground: {
    width: '100%',
    padding: 16,
    borderRadius: 12,
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: 20,
    alignItems: 'flex-start',
  },
});
